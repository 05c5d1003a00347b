import type { Option } from "../core/records";

/** The time zones that people choose from, by their offset; `value` is what a record holds. */
export const EnumTimeZonesData = (
  [
    ["Etc/GMT+12", "UTC−12:00 - International Date Line West"],
    ["Pacific/Pago_Pago", "UTC−11:00 - Coordinated Universal Time-11"],
    ["Pacific/Honolulu", "UTC−10:00 - Hawaii"],
    ["Pacific/Marquesas", "UTC−09:30 - Marquesas Islands"],
    ["America/Anchorage", "UTC−09:00 - Alaska"],
    ["America/Los_Angeles", "UTC−08:00 - Pacific Time (US & Canada)"],
    ["America/Denver", "UTC−07:00 - Mountain Time (US & Canada)"],
    ["America/Chicago", "UTC−06:00 - Central Time (US & Canada), Mexico City"],
    ["America/New_York", "UTC−05:00 - Eastern Time (US & Canada), Bogota, Lima"],
    ["America/Halifax", "UTC−04:00 - Atlantic Time (Canada), Caracas, La Paz"],
    ["America/St_Johns", "UTC−03:30 - Newfoundland"],
    ["America/Argentina/Buenos_Aires", "UTC−03:00 - Buenos Aires, Georgetown"],
    ["Atlantic/South_Georgia", "UTC−02:00 - Coordinated Universal Time-02"],
    ["Atlantic/Azores", "UTC−01:00 - Azores, Cape Verde"],
    ["Europe/London", "UTC±00:00 - Dublin, Edinburgh, Lisbon, London"],
    ["Europe/Berlin", "UTC+01:00 - Amsterdam, Berlin, Rome, Paris"],
    ["Europe/Athens", "UTC+02:00 - Athens, Cairo, Jerusalem"],
    ["Europe/Moscow", "UTC+03:00 - Moscow, Nairobi, Baghdad"],
    ["Asia/Tehran", "UTC+03:30 - Tehran"],
    ["Asia/Dubai", "UTC+04:00 - Abu Dhabi, Muscat"],
    ["Asia/Kabul", "UTC+04:30 - Kabul"],
    ["Asia/Karachi", "UTC+05:00 - Islamabad, Karachi, Tashkent"],
    ["Asia/Kolkata", "UTC+05:30 - Chennai, Kolkata, Mumbai, New Delhi"],
    ["Asia/Kathmandu", "UTC+05:45 - Kathmandu"],
    ["Asia/Dhaka", "UTC+06:00 - Astana, Dhaka"],
    ["Asia/Yangon", "UTC+06:30 - Yangon (Rangoon)"],
    ["Asia/Bangkok", "UTC+07:00 - Bangkok, Hanoi, Jakarta"],
    ["Asia/Shanghai", "UTC+08:00 - Beijing, Chongqing, Hong Kong, Singapore"],
    ["Australia/Eucla", "UTC+08:45 - Eucla, Australia"],
    ["Asia/Tokyo", "UTC+09:00 - Osaka, Sapporo, Tokyo"],
    ["Australia/Darwin", "UTC+09:30 - Adelaide, Darwin"],
    ["Australia/Sydney", "UTC+10:00 - Brisbane, Canberra, Melbourne, Sydney"],
    ["Australia/Lord_Howe", "UTC+10:30 - Lord Howe Island"],
    ["Pacific/Guadalcanal", "UTC+11:00 - Solomon Islands, New Caledonia"],
    ["Pacific/Auckland", "UTC+12:00 - Auckland, Wellington"],
    ["Pacific/Chatham", "UTC+12:45 - Chatham Islands"],
    ["Pacific/Tongatapu", "UTC+13:00 - Nuku'alofa, Samoa"],
    ["Pacific/Kiritimati", "UTC+14:00 - Kiritimati (Line Islands)"],
  ] as const
).map(([value, title], index) => ({ id: index + 1, value, title }));

export const TIME_ZONE_OPTIONS: Option[] = EnumTimeZonesData.map(({ title, value }) => ({
  label: title,
  value,
}));
