/** All that is seen of an element. To copy every property there is would hold the page up for seconds. */
export const looks = [
  'display position top right bottom left inset-inline-start inset-inline-end z-index float clear order',
  'width height min-width min-height max-width max-height aspect-ratio box-sizing container-type',
  'padding-top padding-right padding-bottom padding-left margin-top margin-right margin-bottom margin-left',
  'border-top-width border-right-width border-bottom-width border-left-width',
  'border-top-style border-right-style border-bottom-style border-left-style',
  'border-top-color border-right-color border-bottom-color border-left-color',
  'border-top-left-radius border-top-right-radius border-bottom-left-radius border-bottom-right-radius',
  'background-color background-image background-size background-position background-repeat background-clip',
  'background-origin box-shadow opacity visibility overflow-x overflow-y clip-path filter backdrop-filter',
  'mask-image mask-size mask-position mask-repeat mix-blend-mode isolation appearance accent-color',
  'transform transform-origin translate rotate scale outline-color outline-style outline-width outline-offset',
  'flex-direction flex-wrap flex-grow flex-shrink flex-basis column-gap row-gap',
  'align-items align-self align-content justify-content justify-items justify-self',
  'grid-template-columns grid-template-rows grid-auto-flow grid-auto-rows grid-auto-columns',
  'grid-column-start grid-column-end grid-row-start grid-row-end',
  'color font-family font-size font-weight font-style font-variant-numeric font-feature-settings line-height',
  'letter-spacing word-spacing text-align text-transform text-indent text-shadow text-overflow vertical-align',
  'text-decoration-line text-decoration-color text-decoration-style white-space-collapse text-wrap-mode',
  'overflow-wrap word-break direction writing-mode list-style-type -webkit-line-clamp -webkit-box-orient',
  'fill fill-opacity fill-rule stroke stroke-width stroke-dasharray stroke-dashoffset stroke-linecap',
  'stroke-linejoin stroke-opacity stop-color stop-opacity d x y cx cy r rx ry',
  'object-fit object-position table-layout border-collapse border-spacing',
].flatMap((names) => names.split(' '))

/** What only the chosen people may read stays out of pictures that go elsewhere. */
const isOpen = (node: Node) => !(node instanceof Element && node.hasAttribute('data-secret'))

/** A picture of the page in view, without what lies over it, as a data URL. */
export async function takePagePicture(): Promise<string> {
  const { domToPng } = await import('modern-screenshot')
  const page = document.getElementById('root')
  if (!page) throw new Error('There is no page to picture')
  return domToPng(page, {
    width: window.innerWidth,
    height: window.innerHeight,
    scale: Math.min(window.devicePixelRatio, 1.5),
    backgroundColor: getComputedStyle(document.body).backgroundColor,
    timeout: 10_000,
    includeStyleProperties: looks,
    filter: isOpen,
  })
}
