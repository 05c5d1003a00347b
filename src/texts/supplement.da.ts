import type english from "./supplement.en";

export default {
  "Get the Android app.": "برنامهٔ اندروید را دانلود کنید.",
  certificate_not_found: "گواهینامه پیدا نشد.",
  is_user_different_institution_id_for_halvex:
    "این نام کاربری/ایمیل در Halvex وجود ندارد. لطفاً با نام کاربری/ایمیل دیگری وارد شوید",
  otp_auto_filled: "کود از پیام کوتاه خودکار وارد شد",
  otp_send_failed: "کود فرستاده نشد. لطفاً دوباره کوشش کنید.",
  search_country: "کشور را جستجو کنید...",
  select_date: "انتخاب تاریخ",
  select_frequency: "انتخاب تکرار",

  // Content types
  article: "مقاله",
  embed_tag: "محتوای درج‌شده",
  factor_monsters: "هیولاهای ضرب",
  martian_multiples: "مضرب‌های مریخی",
  mcq: "سوالات چندجوابه",
  puzzle: "معما",
  sets_challenge: "مسابقهٔ ست‌ها",
  sheep_run: "دوش گوسفندها",
  sumo_mochi: "سومو موچی",
} satisfies Record<keyof typeof english, string>;
