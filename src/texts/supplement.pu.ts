import type english from "./supplement.en";

export default {
  "Get the Android app.": "د انډرایډ اپلیکېشن ترلاسه کړئ.",
  certificate_not_found: "تصدیقنامه ونه موندل شوه.",
  is_user_different_institution_id_for_halvex:
    "دا کارن‌نوم/برېښنالیک په Halvex کې نشته. د ننوتلو لپاره بل کارن‌نوم/برېښنالیک وکاروئ",
  otp_auto_filled: "کوډ له پیغامه په اتومات ډول ولیکل شو",
  otp_send_failed: "کوډ ونه لېږل شو. بیا هڅه وکړئ.",
  search_country: "هېواد ولټوئ...",
  select_date: "نېټه وټاکئ",
  select_frequency: "تکرار وټاکئ",

  // Content types
  article: "مقاله",
  embed_tag: "نښلول شوي مواد",
  factor_monsters: "د ضربي عواملو دېوان",
  martian_multiples: "مریخي مضربونه",
  mcq: "څو ځوابه پوښتنې",
  puzzle: "معما",
  sets_challenge: "د سېټونو سیالي",
  sheep_run: "د پسونو منډه",
  sumo_mochi: "سومو موچي",
} satisfies Record<keyof typeof english, string>;
