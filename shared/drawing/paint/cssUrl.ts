/** An address as CSS takes it: quoted, so that brackets and spaces in it end nothing. */
export const cssUrl = (address: string): string =>
  `url("${address.replace(/[\\"\n\r]/g, (sign) => encodeURIComponent(sign))}")`
