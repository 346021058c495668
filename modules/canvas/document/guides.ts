import type { DesignPage, Guide } from '~/shared/drawing/page/designPage'

const within = (position: number, most: number) => Math.min(most, Math.max(0, position))

/** Guides never leave their page. */
export const placeGuide = (page: Pick<DesignPage, 'width' | 'height'>, guide: Guide): Guide => ({
  ...guide,
  position: within(guide.position, guide.orientation === 'horizontal' ? page.height : page.width),
})
