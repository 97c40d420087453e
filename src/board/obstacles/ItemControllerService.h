#pragma once

#include <vector>

/// Base of the services that look after all items of one kind. Lives in the gameplay scope; the game manager updates it
/// every frame in ascending order and resets it between attempts.
class ItemControllerService {
public:
    virtual ~ItemControllerService() = default;
    virtual int GetUpdateOrder() const = 0;
    virtual void Update() = 0;
    virtual void Reset() = 0;

protected:
    /// Call from the constructor of the concrete service.
    void RegisterWithGameManager();
};

class ItemControllerServiceManager {
public:
    static constexpr int IceItemControllerServiceOrder = 1;
    static constexpr int GeneratorItemControllerServiceOrder = 2;
    static constexpr int BirdhouseItemControllerServiceOrder = 3;
    static constexpr int StoneItemControllerServiceOrder = 4;
    static constexpr int BillboardItemControllerServiceOrder = 5;
    static constexpr int FlowerItemControllerServiceOrder = 6;
    static constexpr int MailboxItemControllerServiceOrder = 7;
    static constexpr int WallItemControllerServiceOrder = 8;
    static constexpr int GloveItemControllerServiceOrder = 9;

    void RegisterService(ItemControllerService& service);
    void Update();
    void Reset();

private:
    std::vector<ItemControllerService*> _registeredServices;
};
