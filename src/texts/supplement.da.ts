/*
 * Supplies interface texts in Persian script as one plain object, looked up by key. Nothing here
 * runs beyond building that object: both imports are types and vanish when the code is built. The
 * keys are identifiers shared with the code that looks texts up, so a key changes only together
 * with its users, while the value is free to be reworded. Some texts are more than a label,
 * though: they hold named slots, refer to another text, or begin or end in a way that matters
 * where they are shown.
 */
import type { TextTable } from "../core/language";
import type english from "./supplement.en";

export default {
  "Get the Android app.": "برنامهٔ اندروید را دانلود کنید.",
  certificate_not_found: "گواهینامه پیدا نشد.",
  exit_full_screen: "خروج از تمام صفحه",
  full_screen: "تمام صفحه",
  is_user_different_institution_id_for_halvex:
    "این نام کاربری/ایمیل در Halvex وجود ندارد. لطفاً با نام کاربری/ایمیل دیگری وارد شوید",
  otp_auto_filled: "کود از پیام کوتاه خودکار وارد شد",
  otp_send_failed: "کود فرستاده نشد. لطفاً دوباره کوشش کنید.",
  releases: "نسخه‌ها",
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

  // What the table lacks, though this language's users meet it
  about_us: "دربارهٔ ما",
  android_update_text:
    "نسخهٔ جدید برنامه آماده است. برای امکانات تازه، همین حالا آن را به‌روز کنید.",
  assign: "دادن",
  assign_to_class: "دادن به صنف",
  attendance: "حاضری",
  campus_migration_failed_banner:
    "شما هنوز در کمپس قبلی هستید. لطفاً برای کمک با اداره در تماس شوید.",
  campusadmin_not_allowed:
    "ادمین کمپس نمی‌تواند از اینجا وارد شود. لطفاً از برنامهٔ سرور یا از وب‌سایت با انترنت استفاده کنید.",
  contact_us: "تماس با ما",
  continue_downloading: "ادامهٔ دانلود",
  data_expired: "اعتبار معلومات تمام شده است",
  download_in_progress: "دانلود در جریان است",
  download_in_progress_msg: "آیا مطمئن هستید که می‌خواهید از برنامه خارج شوید؟",
  download_in_progress_msg_logout: "آیا مطمئن هستید که می‌خواهید از حساب خارج شوید؟",
  download_later: "دانلود در وقت دیگر",
  embedded_content: "محتوای درج‌شده",
  enddate_larger_then_currentdate: "تاریخ ختم نمی‌تواند بعد از امروز باشد.",
  eng: "انگلیسی",
  enter_email_Halvex: "ایمیل",
  error_download_in_progress:
    "خطا: دانلود دیگری در جریان است. لطفاً آن را لغو کنید یا تا تمام شدن آن صبر کنید.",
  faqs: "سوالات معمول",
  last_synced: "آخرین همگام‌سازی",
  last_synced_on: "آخرین همگام‌سازی",
  lesson_report: "گزارش درس",
  logout: "خروج",
  my_campuses: "کمپس‌های من",
  my_schools: "مکتب‌های من",
  networkhead: "مسئول شبکه",
  no_options: "گزینه‌ای نیست",
  open: "باز کردن",
  point: "نمره",
  refresh: "تازه کردن",
  regionhead: "مسئول ولسوالی",
  role_not_allowed: "با نقش شما نمی‌توان از اینجا وارد شد.",
  rubric: "معیارهای نمره‌دهی",
  section_migration_failed_banner:
    "شما هنوز در بخش قبلی هستید. لطفاً برای کمک با اداره در تماس شوید.",
  startdate_larger_then_currentdate: "تاریخ شروع نمی‌تواند بعد از امروز باشد.",
  startdate_larger_then_enddate: "تاریخ شروع نمی‌تواند بعد از تاریخ ختم باشد.",
  sync: "همگام‌سازی",
  sync_and_update: "همگام‌سازی و به‌روزرسانی",
  sync_campus_struture_text:
    " خوش آمدید! همه چیز را برای شما آماده می‌کنیم. این کار شاید چند دقیقه وقت بگیرد.",
  sync_date_banner_text: "معلومات خود را همگام کنید؛ وقت باقی‌مانده:",
  sync_failed:
    "همگام‌سازی معلومات انجام نشد. لطفاً انترنت خود را بررسی کنید و دوباره کوشش کنید. اگر مشکل ادامه داشت، برنامه را دوباره باز کنید.",
  sync_loader_text: "معلومات در حال همگام‌سازی است. لطفاً صبر کنید.",
  teacher_sync_time_expired_message:
    "اعتبار معلومات همگام‌شده تمام شده است. به انترنت وصل شوید و برای دسترسی دوباره دکمهٔ «همگام‌سازی» را در پایین فشار دهید.",
  topics: "موضوعات",
  total_criteria: "تعداد معیارها:",
  total_points: "مجموع نمرات:",
  update_now: "به‌روزرسانی",
  welcome_back_title: "خوش آمدید!",
  wrong_institute_selected_message:
    "حساب شما به خدمت دیگری از ما وصل است. لطفاً با حساب دیگری وارد شوید.",

  // Reports
  count_of_total: "{{count}} از {{total}}",
  custom_range: "دلخواه",
  previous: "قبلی",
} satisfies TextTable & Record<keyof typeof english, string>;
