"""An HTTP and Socket.IO server that we did not write, for NetworkTest.cpp.

Prints its port and serves on loopback until its standard input closes. With a folder and a name such as "IP:127.0.0.1"
as arguments it uses TLS, with a new self-signed certificate for that name, which it leaves there as certificate.pem.
"""
import asyncio
import os
import socket
import ssl
import subprocess
import sys

import socketio
from aiohttp import web

server = socketio.AsyncServer(async_mode="aiohttp", ping_interval=0.2, ping_timeout=2)


async def connect(sid, environ, auth):
    if auth["token"] != "good":
        raise socketio.exceptions.ConnectionRefusedError("refused", {"code": 7})


async def reverse(sid, data):
    await server.emit("reversed", data[::-1], to=sid, namespace="/team")


async def drop(sid, data):
    server.get_environ(sid, namespace="/team")["aiohttp.request"].transport.abort()


async def echo(request):
    return web.Response(status=201, body=request.headers["X-Name"].encode() + await request.read())


async def large(request):
    return web.Response(body=bytes(2_000_000))


async def silent(request):
    await asyncio.sleep(60)


received = []


async def order(request):
    """GET returns all orders. "close" ends the connection soon after its answer, as a time-out does; "drop" without one."""
    if request.method == "GET":
        return web.Response(body=b",".join(received))
    received.append(await request.read())
    if received[-1] == b"close":
        asyncio.get_running_loop().call_later(0.02, request.transport.close)
    if received[-1] == b"drop":
        request.transport.abort()
    return web.Response()


def make_tls(folder, name):
    certificate, key = folder + "/certificate.pem", folder + "/key.pem"
    subprocess.run(["openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:prime256v1", "-nodes",
                    "-subj", "/CN=test", "-addext", "subjectAltName=" + name,
                    "-keyout", key, "-out", certificate], check=True, capture_output=True)
    context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
    context.load_cert_chain(certificate, key)
    return context


async def main():
    server.on("connect", connect)
    server.on("connect", connect, namespace="/team")
    server.on("reverse", reverse, namespace="/team")
    server.on("drop", drop, namespace="/team")
    app = web.Application()
    app.add_routes([web.post("/echo", echo), web.get("/large", large), web.get("/silent", silent),
                    web.get("/order", order), web.post("/order", order)])
    server.attach(app, socketio_path="socket")

    runner = web.AppRunner(app)
    await runner.setup()
    listener = socket.create_server(("127.0.0.1", 0))
    await web.SockSite(runner, listener, ssl_context=make_tls(*sys.argv[1:]) if sys.argv[1:] else None).start()
    print(listener.getsockname()[1], flush=True)
    await asyncio.to_thread(sys.stdin.read)
    os._exit(0)


asyncio.run(main())
