import { pickTextColor } from '~/modules/canvas/colors/keepReadable'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { unlessNoProvider } from '~/packages/core/ai/unlessNoProvider'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import { addDesignedPage, pageToFill, refusedByTemplate } from './answerDesign'
import { loadFonts } from './answerEdit'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'
import { menuPage, type MenuStyle, usualMenuStyle } from './menuPage'
import { analyzeMenuFromImage, menuOfLines, type MenuReading } from './menuReading'
import type { Answer, Wish } from './wish'

const { t } = translations

/** In the colours and typefaces of the brand, as far as it has them. */
function styleOf({ brand: { colors, fonts } }: Wish): MenuStyle {
  const ofRole = (role: string) => colors.find((color) => color.role === role)?.value
  const backgroundColor = ofRole('background') ?? usualMenuStyle.backgroundColor
  const textColor = colors.length > 0 ? pickTextColor(backgroundColor, colors) : usualMenuStyle.textColor
  const primary = ofRole('primary') ?? ofRole('accent')
  const isSeen = primary && contrastOf(primary, backgroundColor) >= 3
  const family = (role: string) => (fonts.find((font) => font.role === role) ?? fonts[0])?.family
  return {
    headingFont: family('heading') ?? usualMenuStyle.headingFont,
    bodyFont: family('body') ?? usualMenuStyle.bodyFont,
    primaryColor: isSeen ? primary : colors.length > 0 ? textColor : usualMenuStyle.primaryColor,
    textColor,
    backgroundColor,
  }
}

/** By the model, or on this device where none is connected. */
async function readMenu(address: string, signal: AbortSignal): Promise<MenuReading> {
  const read = await unlessNoProvider(analyzeMenuFromImage(address, signal))
  if (read) return read
  const { readPrintedText } = await loadWithRetry(() => import('~/modules/canvas/reading/readPrintedText'))
  return menuOfLines(await readPrintedText(address))
}

/** One menu out of several photos, such as its front and back. Parts that go on keep one heading. */
export function joinMenus(readings: MenuReading[]): MenuReading {
  const sections: MenuReading['sections'] = []
  for (const section of readings.flatMap((reading) => reading.sections)) {
    const last = sections.at(-1)
    if (last && last.name.toLowerCase() === section.name.toLowerCase()) last.items.push(...section.items)
    else sections.push({ ...section, items: [...section.items] })
  }
  return {
    sections,
    confidence: readings.some(({ confidence }) => confidence === 'low') ? 'low' : (readings[0]?.confidence ?? 'low'),
    lowConfidenceNotes: readings.flatMap(({ lowConfidenceNotes = [] }) => lowConfidenceNotes),
  }
}

/** All photos, one after the other. One that can't be read is named among what has to be looked over. */
async function readMenus({ attachments, signal, tell }: Wish): Promise<MenuReading> {
  const readings: MenuReading[] = []
  for (const [at, { name, file }] of attachments.entries()) {
    if (attachments.length > 1)
      tell(
        t('editor:aiAssistant.menuPhoto', 'Reading photo {{number}} of {{count}}…', {
          number: at + 1,
          count: attachments.length,
        }),
      )
    const address = URL.createObjectURL(file)
    // oxlint-disable-next-line no-await-in-loop -- each costs its workspace something, and may be the last that it has
    const reading = await readMenu(address, signal).finally(() => URL.revokeObjectURL(address))
    signal.throwIfAborted()
    const isRead = reading.sections.some(({ items }) => items.length > 0)
    const unread = t('editor:aiAssistant.menuPhotoUnread', 'Nothing could be read in “{{name}}”', { name })
    readings.push(isRead || attachments.length === 1 ? reading : { ...reading, lowConfidenceNotes: [unread] })
  }
  return joinMenus(readings)
}

/** What has to be looked over, one thing a line. */
function doubts({ confidence, lowConfidenceNotes: notes = [] }: MenuReading): string {
  if (confidence !== 'low' && notes.length === 0) return ''
  const uncertain =
    notes.length > 0
      ? t('editor:aiAssistant.menuCheck', 'Some of the photo was hard to read. Check these:')
      : t('editor:aiAssistant.menuCheckAll', 'The photo was hard to read. Check all names and prices.')
  return [uncertain, ...notes.slice(0, 8).map((note) => `– ${note}`)].join('\n')
}

/** A photographed menu, also of several photos, as a page, on which each dish and price is a text. */
export async function answerMenu(wish: Wish): Promise<Answer> {
  const { editor, attachments, request } = wish
  const open = pageToFill(editor)
  if (!open || attachments.length === 0) {
    return { content: t('editor:aiAssistant.attachAgain', 'The photo is no longer here. Attach it again.') }
  }
  const reading = await readMenus(wish)
  const { sections } = reading
  if (!sections.some(({ items }) => items.length > 0)) {
    return {
      hasFailed: true,
      content: t(
        'editor:aiAssistant.menuUnreadable',
        'The menu in this photo could not be read. Try a clearer one, taken straight from the front.',
      ),
    }
  }
  const style = styleOf(wish)
  await loadFonts(
    [style.headingFont, style.bodyFont].map((list) => list.split(',')[0] ?? ''),
    wish,
  )
  const { headline, quoted } = extractExplicitContent(request)
  const title = headline ?? quoted ?? t('editor:aiAssistant.menuTitle', 'Menu')
  const page = menuPage(reading, open, title, style)
  const number = addDesignedPage(editor, open.id, fitChangedTexts([], [page]).pages[0] ?? page)
  if (!number) return { content: refusedByTemplate(), hasFailed: true }
  const count = sections.reduce((sum, { items }) => sum + items.length, 0)
  const done = editor.isOpenCanvas
    ? t('editor:aiAssistant.menuInFrame', {
        defaultValue_one: 'The menu is in its frame, with {{count}} dish.',
        defaultValue_other: 'The menu is in its frame, with {{count}} dishes.',
        count,
      })
    : t('editor:aiAssistant.menuReady', {
        defaultValue_one: 'The menu is on page {{number}}, with {{count}} dish.',
        defaultValue_other: 'The menu is on page {{number}}, with {{count}} dishes.',
        count,
        number,
      })
  return { content: [done, doubts(reading)].filter(Boolean).join('\n'), isStep: true }
}
