import type { DesignPage } from './designPage'

/** Whether nobody has put anything on a page: a photo behind it is as good as one that lies there. */
export const isBlankPage = ({ elements, background, headerText, footerText }: DesignPage): boolean =>
  elements.length === 0 && background?.type !== 'image' && !headerText && !footerText
