import { usualFont, type CaptionStyle } from '~/modules/create/shortVideos/captions/captionLooks'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { emojiFamily, hasEmoji } from '~/shared/fonts/emojiFamily'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'

/** Brings what captions are written in, before they are drawn. A typeface that does not come is told in the console alone. */
export async function loadCaptionFont({ fontFamily, fontWeight = '700' }: CaptionStyle, signs = ''): Promise<void> {
  const family = fontFamily ?? usualFont
  await ensureFontLoaded(family, await workspaceFonts(), [Number(fontWeight) || 400])
  const font = `${fontWeight} 48px "${family.replace(/["\\]/g, '')}"`
  await Promise.all([
    document.fonts.load(font).catch(() => []),
    hasEmoji(signs) && document.fonts.load(`48px "${emojiFamily}"`, signs).catch(() => []),
  ])
  await document.fonts.ready
  if (fontFamily && fontFamily !== 'monospace' && !document.fonts.check(font))
    console.warn('[canvasCaptions] Font not loaded:', fontFamily, '- falling back to system font')
}
