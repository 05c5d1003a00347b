import { getLang } from "../core/language";

export const EnumGendersData = (["male", "female", "prefer_not_say"] as const).map((id, value) => ({
  id,
  get label() {
    return getLang(id);
  },
  value,
}));
