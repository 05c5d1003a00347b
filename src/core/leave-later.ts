import { navigate } from "./router";

/**
 * The way on from the page that is open now, for when an answer has come: nobody is taken from
 * another one that they have gone to meanwhile.
 */
export function leaveLater(): typeof navigate {
  const page = location.pathname;
  return (address, how) => {
    if (location.pathname === page) navigate(address, how);
  };
}
