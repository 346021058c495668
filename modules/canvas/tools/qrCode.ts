import { codeFields } from '~/shared/drawing/elements/code/codeFields'
import type { Box, NewElement } from '~/shared/drawing/page/element'

export function newCode(page: Box): NewElement {
  const side = Math.round(Math.min(page.width, page.height) * 0.25)
  return { type: 'qrcode', name: 'QR code', width: side, height: side, fill: '#000000', ...codeFields('https://') }
}
