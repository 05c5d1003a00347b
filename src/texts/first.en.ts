/**
 * The English texts that are met before any other page than the sign-in has opened. They come with the
 * program; all others when they are needed.
 */
export default {
  // Signing in
  login: "Log in",
  refresh: "Refresh",
  Signup: "Sign up",
  forgot_password: "Forgot password?",
  privacy_policy: "Privacy Policy",
  contact_us: "Contact Us",
  about_us: "About Us",
  faqs: "FAQs",
  username: "Username",
  email: "Email",
  email_username: "Email/Username",
  enter_email_Halvex: "Email",
  enter_email: "Email or username",
  password: "Password",
  enter_password: "Password",
  show_password: "Show password",
  remember_password: "Remember password",
  submit: "Submit",
  or: "OR",
  welcome_back_title: "Welcome Back!",
  login_to_your_el_account: "Login to your account",
  sign_up: "Sign Up",
  register_here: "Register Here",
  dont_have_account: "Don't have an account?",
  continue_with_google: "Continue with Google",
  powered_by: "Powered by",
  email_username_required: "Email/username is required",
  password_required: "Password is required",
  issues_toast_2: "Please fill out all required fields.",
  no_options: "No options",
  switch_language: "Switch Language",
  english: "English",
  english_slogan: "English",
  pashto_slogan: "Pashto",
  dari_slogan: "Dari",

  // What may be said at any time
  error: "Error",
  close: "Close",
  retry: "Retry",
  exit: "Exit",
  please_wait: "Please wait",
  oops: "Oops!",
  system_error:
    "An unexpected error has occured. Please check your internet connection and try again.",
  unable_to_connect:
    "Unable to connect to the server. Please check your internet connection and try again.",
  server_not_available: "The site can't be reached. Please try again.",
  unable_to_load_page: "Unable to load the page, please consider refreshing the page.",
  page_not_loaded:
    "This page could not be loaded. Once the connection is back, it opens by itself.",
  online_mode_msg: "The application is online now.",
  offline_mode_msg: "The application is offline.",
  session_ended: "Your session has ended. Please log in again.",
  link_session_ended: "The session in this window has ended. You can open it again from your list.",

  // Phones and the desktop shell
  sync_time_inncorrect_heading: "Incorrect System Time Detected",
  sync_time_inncorrect_message:
    "Please check the date, time, and time zone settings. Once these settings are corrected, please try again.",
  sync_retry_popup_message:
    "It may take up to 10 seconds to reflect changes, so please wait and try again if you have recently fixed the time settings.",
  sync_campus_struture_text:
    " Welcome! We are preparing everything for you. This may take a few minutes.",
  download_in_progress: "Download is in progress",
  download_in_progress_msg: "Are you sure you want to exit the application?",
  continue_downloading: "Continue Downloading",
  android_update_text:
    "A newer version of the app is available! Update now to access the latest features and enhancements.",
  update_now: "Update now",
  download_later: "Download later",
} satisfies Record<string, string>;
