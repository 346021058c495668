/**
 * The looks of covers. Their art reaches over the margins of the page where there is one, and text stands beside it, so that
 * a logo is always on white.
 */
export const coverRules = (scope: string): string => {
  const cover = `${scope} [data-type='cover-page']`
  const look = (name: string) => `${cover}[data-look='${name}']`
  return `
${cover} {
  --one: var(--cover-1, #33483f);
  --two: var(--cover-2, color-mix(in srgb, var(--one) 55%, white));
  --three: var(--cover-3, color-mix(in srgb, var(--one) 25%, white));
  position: relative;
  display: flex;
  box-sizing: border-box;
  min-height: var(--page-height, 80vh);
  flex-direction: column;
  justify-content: flex-end;
}
${cover}::before {
  position: absolute;
  inset: calc(-1 * var(--page-top, 0px)) calc(-1 * var(--page-right, 0px)) calc(-1 * var(--page-bottom, 0px)) calc(-1 * var(--page-left, 0px));
  z-index: -1;
  background-repeat: no-repeat;
  content: '';
}
${cover} > p { line-height: 1.2 }
${look('arches')}::before {
  background-image:
    radial-gradient(circle at 100% 100%, var(--three) 0 28%, var(--two) 28.2% 56%, transparent 56.2%),
    radial-gradient(circle at 0 0, var(--two) 0 34%, transparent 34.2%),
    linear-gradient(var(--one) 0 0);
  background-position: 100% 0, 0 0, 0 0;
  background-size: 50% 50%, 50% 50%, 100% 50%;
}
${look('column')} { justify-content: center; padding-inline-end: 34% }
${look('column')}::before {
  background-image:
    radial-gradient(circle at 100% 50%, var(--two) 0 54%, transparent 54.3%),
    linear-gradient(var(--three) 0 0),
    linear-gradient(var(--one) 0 0);
  background-position: 100% 30%, 100% 100%, 100% 0;
  background-size: 32% 34%, 32% 16%, 32% 100%;
}
${look('frame')} { justify-content: center; text-align: center }
${look('frame')} [data-image-wrapper] { text-align: center }
${look('frame')}::before { margin: 36px; border: 2px solid var(--one); outline: 10px solid var(--three); outline-offset: 6px }
${look('hills')} { justify-content: flex-start; padding-top: 12% }
${look('hills')}::before {
  background-image:
    radial-gradient(ellipse at 20% 100%, var(--one) 0 70%, transparent 70.3%),
    radial-gradient(ellipse at 85% 100%, var(--two) 0 70%, transparent 70.3%),
    radial-gradient(ellipse at 50% 100%, var(--three) 0 70%, transparent 70.3%);
  background-position: 0 100%, 100% 100%, 50% 100%;
  background-size: 100% 30%, 100% 42%, 100% 52%;
}
`
}
