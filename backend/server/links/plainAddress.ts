/** An address as headers take it: with plain letters only, while people also write others in it. */
export const plainAddress = (address: string): string =>
  address.trim().replaceAll(/[^!-~]+/g, (letters) => encodeURIComponent(letters))
