-- A class that listens to the client names the field that its object goes into, and the kind of
-- listener that the field takes:
--
--     local Diary = class("Hotfix.Diary", "HotfixImpl.FuncWithInt")
--     Diary.HotfixImpl = HotfixImplAttribute("onGameMapLoadCompFunc")
--     function Diary:Invoke(scene) ... end
function PutListeners()
    for _, field in ipairs(HotfixInjectionAttribute.All()) do
        for _, type in ipairs(ILHelper.GetILTypes()) do
            local mark = rawget(type, "HotfixImpl")
            if mark and mark.Value == field.Value then
                local owner = _G[field.ClassName]
                owner = owner.Instance or owner
                owner[field.FieldName] = type()
            end
        end
    end
end
