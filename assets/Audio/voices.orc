; Csound voices for what no recording gives: glides, air, blasts and breaking things. Their levels don't matter, because
; every layer is measured. The one comment line above an instrument lists its parameters.
sr = 48000
ksmps = 8
nchnls = 1
0dbfs = 1
seed $SEED

; Materials, by their table number: the ratios of four modes, then the ring time of the first in seconds.
giWood  ftgen 1, 0, -5, -2, 1, 2.57, 4.64, 6.98, 0.07
giGlass ftgen 2, 0, -5, -2, 1, 2.32, 4.25, 6.63, 0.28
giMetal ftgen 3, 0, -5, -2, 1, 1.73, 2.33, 3.91, 0.5
giStone ftgen 4, 0, -5, -2, 1, 1.41, 2.19, 2.87, 0.035
giChina ftgen 5, 0, -5, -2, 1, 1.58, 2.71, 3.87, 0.11
giTin   ftgen 6, 0, -5, -2, 1, 1.19, 1.83, 2.49, 0.17

; Rises in `irise` seconds, then falls by 60 dB until the note ends.
opcode Fall, a, i
  irise xin
  aup linseg 0, irise, 1
  adown expseg 1, irise, 1, p3 - irise, 0.001
  xout aup * adown
endop

; seconds, MIDI key it starts on, key it settles on, seconds of the glide: pops, drops, thumps
instr Bloop
  akey transeg p4, p6, -3, p5
  awave poscil 1, 440 * semitone(akey - 69)
  out tanh(1.6 * awave * Fall(0.0015)) * 0.3
endin

; seconds, Hz at the start, at the loudest moment, at the end, where that moment is (0..1), Q: swishes, flights
instr Air
  kband expseg p4, p3 * p7, p5, p3 * (1 - p7), p6
  aswell transeg 0, p3 * p7, 1.5, 1, p3 * (1 - p7), -3, 0
  aair butbp pinker(), kband, kband / p8
  out butbp(aair, kband, 2 * kband / p8) * aswell
endin

; seconds, cut-off in Hz at the start and at the end, drive: cracks, puffs, explosions
instr Blast
  kcut expon p4, p3, p5
  arough = 1 + randi:a(0.5, 70, random:i(0, 1))
  anoise butlp noise:a(1, 0), kcut
  out tanh(p6 * anoise * arough * Fall(0.0005)) * 0.3
endin

; seconds, material, Hz, strength: one knock
instr Strike
  aknock butlp mpulse(p6, 0), 9000
  asum = 0
  iring table 4, p4
#define MODE(N) #
  ihz$N = p5 * table:i($N, p4)
  if ihz$N < 11000 then
    asum += mode(aknock, ihz$N, 0.455 * ihz$N * iring / (1 + 0.6 * $N)) * (p5 / ihz$N) / (1 + 0.5 * $N)
  endif
#
  $MODE(0)
  $MODE(1)
  $MODE(2)
  $MODE(3)
  out asum * (1000 / p5) * linseg:a(1, p3 * 0.7, 1, p3 * 0.3, 0)
endin

; seconds, material, lowest and highest Hz, count: pieces that fall, many at first, then fewer and softer
instr Debris
  ipiece = 0
  while ipiece < p7 do
    iwhen = ((ipiece + random:i(0, 0.9)) / p7) ^ 1.9
    schedule "Strike", iwhen * p3, 0.28, p4, p5 * (p6 / p5) ^ random:i(0, 1), random:i(0.4, 1) * 0.12 ^ iwhen
    ipiece += 1
  od
endin

; seconds, first and last MIDI key, wobbles a second at the start and at the end, brightness: magnets, charges
instr Hum
  kwobble poscil 1, expon:k(p6, p3, p7)
  khz = 440 * semitone(transeg:k(p4, p3 * 0.8, -2, p5) + 0.35 * kwobble - 69)
  awave foscili 0.3, khz, 1, 2, p8 * (1 + 0.5 * kwobble), -1
  out awave * (0.7 + 0.3 * a(kwobble)) * linseg:a(0, 0.02, 0.5, p3 * 0.8 - 0.02, 1, p3 * 0.2, 0)
endin

; seconds, material, Hz at the start and at the end, knocks a second at the start and at the end: ratchets, rattles, creaks
instr Ticks
  iwhen = 0
  while iwhen < p3 do
    ishare = iwhen / p3
    schedule "Strike", iwhen, 0.2, p4, p5 * (p6 / p5) ^ ishare * random:i(0.96, 1.04), random:i(0.6, 1)
    iwhen += 1 / (p7 * (p8 / p7) ^ ishare)
  od
endin

; seconds, MIDI key, strength: one bubble, whose pitch rises as it reaches the surface
instr Bubble
  out poscil:a(p5 * 0.3, 440 * semitone(line:k(p4, p3, p4 + 9) - 69)) * Fall(0.002)
endin

; seconds, lowest and highest MIDI key, count: water, foam, jam, lava
instr Bubbles
  ibubble = 0
  while ibubble < p6 do
    ikey = random:i(p4, p5)
    schedule "Bubble", (ibubble + random:i(0, 0.9) * min(ibubble, 1)) * p3 / p6, 0.1 * semitone((76 - ikey) / 2), ikey, random:i(0.3, 1)
    ibubble += 1
  od
endin

; seconds, Hz at the start and at the end, grains a second, Q, level at the end (0..1): leaves, paper, fuses, sparks, gravel
instr Grains
  agrains butlp dust:a(1, p6) + mpulse(0.7, 0), 140
  kband expon p4, p3, p5
  anoise butbp noise:a(1, 0) * agrains, kband, kband / p7
  out butlp(anoise, 7000) * expon:a(60, p3, 60 * p8) * linseg:a(1, p3 - 0.01, 1, 0.01, 0)
endin

; seconds, first and last MIDI key, wobbles a second: springs, rubber, squeaks
instr Boing
  kwobble poscil expon:k(2.5, p3, 0.2), p6
  khz = 440 * semitone(transeg:k(p4, p3 * 0.5, -3, p5) + kwobble - 69)
  out foscili:a(0.3, khz, 1, 1, expon:k(2.2, p3, 0.5), -1) * linseg:a(0, 0.004, 1) * transeg:a(1, p3, -2.5, 0)
endin

; seconds, first and last MIDI key, blade beats a second at the start and at the end: propellers, motors, saws
instr Motor
  khz = 440 * semitone(transeg:k(p4, p3, -2.5, p5) - 69)
  abeat = 0.6 + 0.4 * poscil:a(1, expon:k(p6, p3, p7))
  abody butbp vco2(0.3, khz) + 0.25 * pinker(), khz * 4, khz * 5
  out butlp(abody, 3500) * abeat * linseg:a(0, 0.02, 1, p3 - 0.04, 1, 0.02, 0)
endin

; seconds, first and last MIDI key, Hz of the open mouth: ducks, pigs, parrots
instr Call
  athroat vco2 0.3, 440 * semitone(line:k(p4, p3, p5) + randi:k(0.5, 45) - 69), 2, 0.12
  kmouth linseg p6 * 0.55, p3 * 0.25, p6, p3 * 0.75, p6 * 0.7
  avowel = butbp(athroat, kmouth, kmouth / 5) + 0.6 * butbp(athroat, kmouth * 2.1, kmouth / 3)
  out avowel * linseg:a(0, 0.012, 1, p3 * 0.6, 0.8, p3 * 0.4 - 0.012, 0)
endin
