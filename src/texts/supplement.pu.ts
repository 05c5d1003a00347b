/*
 * Supplies interface texts in Pashto as a plain object of keys and strings. The imports are types
 * alone, so loading this module brings in no other table. Code finds a text by its exact key,
 * which is why keys stay in English and only the values are translated. Several keys may share one
 * wording, as last_synced and last_synced_on do; they remain separate entries because each is
 * looked up by itself. Sentences with slots or quoted labels need care when they are reworded.
 */
import type { TextTable } from "../core/language";
import type english from "./supplement.en";

/**
 * Slots are filled by name and not by position, so a translation may reorder them: count_of_total
 * puts total first here, and count 3 with total 10 reads "له 10 څخه 3". Renaming or translating a
 * slot would leave it unfilled. teacher_sync_time_expired_message quotes the label stored under
 * sync, «همغږي کول», and must follow it when that label changes, or users are told to press a
 * button they cannot find. The colon that ends sync_date_banner_text leads over to the remaining
 * time.
 */
export default {
  "Get the Android app.": "د انډرایډ اپلیکېشن ترلاسه کړئ.",
  certificate_not_found: "تصدیقنامه ونه موندل شوه.",
  exit_full_screen: "له بشپړې پردې وتل",
  full_screen: "بشپړه پرده",
  is_user_different_institution_id_for_halvex:
    "دا کارن‌نوم/برېښنالیک په Halvex کې نشته. د ننوتلو لپاره بل کارن‌نوم/برېښنالیک وکاروئ",
  otp_auto_filled: "کوډ له پیغامه په اتومات ډول ولیکل شو",
  otp_send_failed: "کوډ ونه لېږل شو. بیا هڅه وکړئ.",
  releases: "نسخې",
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

  // What the table lacks, though this language's users meet it
  about_us: "زموږ په اړه",
  android_update_text: "د اپلیکېشن نوې نسخه راغلې ده. د نویو اسانتیاوو لپاره یې اوس نوې کړئ.",
  assign: "ورکول",
  assign_to_class: "ټولګي ته ورکول",
  attendance: "حاضري",
  campus_migration_failed_banner:
    "تاسو لا په پخواني کامپس کې یاست. د مرستې لپاره له ادارې سره اړیکه ونیسئ.",
  campusadmin_not_allowed:
    "د کامپس اډمین دلته نه شي ننوتلای. مهرباني وکړئ د سرور اپلیکېشن یا له انټرنېټ سره ویبپاڼه وکاروئ.",
  contact_us: "اړیکه",
  continue_downloading: "دوام ورکول",
  data_expired: "د معلوماتو موده تېره شوې",
  download_in_progress: "ډاونلوډ روان دی",
  download_in_progress_msg: "ډاډه یاست چې له اپلیکېشن څخه ووځئ؟",
  download_in_progress_msg_logout: "ډاډه یاست چې له حسابه وځئ؟",
  download_later: "وروسته ډاونلوډ",
  embedded_content: "نښلول شوي مواد",
  enddate_larger_then_currentdate: "د پای نېټه له نن څخه وروسته نه شي کېدای.",
  enter_email_Halvex: "برېښنالیک",
  error_download_in_progress: "تېروتنه: یو ډاونلوډ لا روان دی. لغوه یې کړئ یا صبر وکړئ چې بشپړ شي.",
  faqs: "ډېرې پوښتل شوې پوښتنې",
  last_synced: "وروستۍ همغږي",
  last_synced_on: "وروستۍ همغږي",
  lesson_report: "د لوست راپور",
  logout: "وتل",
  my_campuses: "زما کامپسونه",
  my_schools: "زما ښوونځي",
  networkhead: "د شبکې مشر",
  no_options: "هېڅ انتخاب نشته",
  open: "پرانیستل",
  point: "نمره",
  refresh: "تازه کول",
  regionhead: "د سیمې مشر",
  role_not_allowed: "ستاسو دنده دلته نه شي کارول کېدای.",
  rubric: "د نمرو معیارونه",
  section_migration_failed_banner:
    "تاسو لا په پخوانۍ څانګه کې یاست. د مرستې لپاره له ادارې سره اړیکه ونیسئ.",
  startdate_larger_then_currentdate: "د پیل نېټه له نن څخه وروسته نه شي کېدای.",
  startdate_larger_then_enddate: "د پیل نېټه د پای له نېټې څخه وروسته نه شي کېدای.",
  sync: "همغږي کول",
  sync_and_update: "همغږي او نوي کول",
  sync_campus_struture_text: " ښه راغلاست! هر څه درته چمتو کوو. دا ښايي څو دقیقې وخت ونیسي.",
  sync_date_banner_text: "خپل معلومات همغږي کړئ؛ پاتې وخت:",
  sync_failed:
    "معلومات همغږي نه شول. خپل انټرنېټ وګورئ او بیا هڅه وکړئ. که ستونزه پاتې شوه، اپلیکېشن بیا پیل کړئ.",
  sync_loader_text: "معلومات همغږي کېږي. لږ صبر وکړئ.",
  teacher_sync_time_expired_message:
    "د همغږو شویو معلوماتو موده تېره شوې. له انټرنېټ سره وصل شئ او د بیا لاسرسي لپاره لاندې د «همغږي کول» تڼۍ کېکاږئ.",
  topics: "موضوعات",
  total_criteria: "ټول معیارونه:",
  total_points: "ټولې نمرې:",
  update_now: "اوس نوی کول",
  welcome_back_title: "بیا ښه راغلاست!",
  wrong_institute_selected_message:
    "ستاسو حساب زموږ له بل خدمت سره تړل شوی دی. مهرباني وکړئ له بل حساب څخه ننوځئ.",

  // Reports
  count_of_total: "له {{total}} څخه {{count}}",
  custom_range: "په خپله خوښه",
  previous: "پخوانی",
} satisfies TextTable & Record<keyof typeof english, string>;
