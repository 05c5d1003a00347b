/** Texts that pages look up beside the tables. */
export default {
  "Get the Android app.": "Get the Android app.",
  certificate_not_found: "Certificate not found.",
  exit_full_screen: "Exit full screen",
  full_screen: "Full screen",
  is_user_different_institution_id_for_halvex:
    "This username/email doesn't exist on Halvex. Please use a different username/email to login",
  otp_auto_filled: "OTP auto-filled from SMS",
  otp_send_failed: "OTP could not be sent. Please try again.",
  releases: "Releases",
  search_country: "Search a country...",
  select_date: "Select Date",
  select_frequency: "Select Frequency",

  // Content types
  article: "Article",
  embed_tag: "Embed tag",
  factor_monsters: "Factor monsters",
  martian_multiples: "Martian multiples",
  mcq: "MCQ",
  puzzle: "Puzzle",
  sets_challenge: "Sets challenge",
  sheep_run: "Sheep run",
  sumo_mochi: "Sumo mochi",

  // Reports
  count_of_total: "{{count}} of {{total}}",
  custom_range: "Custom",
  previous: "Previous",
} satisfies Record<string, string>;
