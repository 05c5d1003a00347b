/** Pictures that pages of several subjects show. */
export const IMAGES = {
  AMBREL_VELL_LOGO: "/images/ambrel-vell/ambrel_vell_logo.png",
  BULB_ICON: "/images/bulb_icon.svg",
  TIMER_ICON: "/images/timer_icon.svg",
  TIREL_WELCOME_BANNER: "/images/tirel/tirel-welcome-banner.jpg",
} as const;
