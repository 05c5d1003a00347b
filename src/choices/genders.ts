import { getLang, LanguageStore } from "../core/language";

const options = () =>
  ["male", "female", "prefer_not_say"].map((id, value) => ({ id, label: getLang(id), value }));

/** A form takes the list that is current when it opens. */
export let EnumGendersData = options();

// The language's own subscribers come first, hence the turn in between.
LanguageStore.subscribe(() => setTimeout(() => (EnumGendersData = options())));
