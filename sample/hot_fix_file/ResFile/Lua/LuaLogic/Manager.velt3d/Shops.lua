-- What the shops sell: rows of {sid, price, buytype (1: coins, 2: diamonds), limitcnt (0: any number)}.
local shops = {
    [1] = {
        {sid = 40057, price = 4, buytype = 1, limitcnt = 0},
        {sid = 40060, price = 6, buytype = 1, limitcnt = 0},
    },
}

ShopMediator = {}

function ShopMediator.GetStaticShopDataById(shop) return shops[shop] end
function ShopMediator.GetStaticShopItemDataByIid(shop, row) return shops[shop] and shops[shop][row] end

function ShopMediator.SendBuyItemInShopRequest(shop, row, count)
    SendMessage(15, 20, "int32", shop, "int64", row, "int32", count)
end
