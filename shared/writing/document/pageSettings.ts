/** The paper that a document is written for. Lengths are in inches. */
export type DocumentPageSettings = typeof defaultPageSettings

export const defaultPageSettings = {
  size: 'letter',
  orientation: 'portrait',
  marginTop: 1,
  marginBottom: 1,
  marginLeft: 1,
  marginRight: 1,
  /** In which rulers and margins are shown. */
  measurementUnit: 'in',
  /** On one line; also the left part where the three parts below are empty. */
  headerText: '',
  footerText: '',
  headerLeft: '',
  headerCenter: '',
  headerRight: '',
  footerLeft: '',
  footerCenter: '',
  footerRight: '',
  /** The first page, and even ones, have texts of their own. */
  differentFirstPage: false,
  differentOddEven: false,
  firstHeaderLeft: '',
  firstHeaderCenter: '',
  firstHeaderRight: '',
  firstFooterLeft: '',
  firstFooterCenter: '',
  firstFooterRight: '',
  evenHeaderLeft: '',
  evenHeaderCenter: '',
  evenHeaderRight: '',
  evenFooterLeft: '',
  evenFooterCenter: '',
  evenFooterRight: '',
  showPageNumbers: false,
  pageNumberPosition: 'bottom-center',
  pageColor: '',
  watermarkText: '',
  watermarkOpacity: 0.15,
  columns: 1,
  pageBorderStyle: 'none',
  pageBorderColor: '#000000',
  pageBorderWidth: 1,
  /** How notes are numbered: "1", "a", "i" and so on. */
  footnoteFormat: '1',
  footnoteStartAt: 1,
  /** "continuous", "restart-page" or "restart-section". */
  footnoteNumbering: 'continuous',
  endnoteFormat: 'i',
  endnoteStartAt: 1,
  endnoteNumbering: 'continuous',
}

/** How lengths are shown, and how many of them make an inch. */
export type LengthUnit = { name: 'in' | 'cm'; length: number }

export const shownUnit = ({ measurementUnit }: DocumentPageSettings): LengthUnit =>
  measurementUnit === 'in' ? { name: 'in', length: 1 } : { name: 'cm', length: 2.54 }

/** Settings as they are stored, with the usual ones where none are, or none of that kind. */
export function normalizePageSettings(stored: unknown): DocumentPageSettings {
  const settings: Record<string, unknown> = { ...Object(stored) }
  const kept = Object.entries(defaultPageSettings).filter(([name, usual]) => typeof settings[name] === typeof usual)
  return { ...defaultPageSettings, ...Object.fromEntries(kept.map(([name]) => [name, settings[name]])) }
}

const margins = ['marginTop', 'marginBottom', 'marginLeft', 'marginRight'] as const

const millimetres = (width: number, height: number): [number, number] => [width / 25.4, height / 25.4]

export const papers = {
  a4: millimetres(210, 297),
  letter: [8.5, 11] as [number, number],
  legal: [8.5, 14] as [number, number],
  a3: millimetres(297, 420),
}

/** Width and height of a sheet. */
export function paperOf({ size, orientation }: Pick<DocumentPageSettings, 'size' | 'orientation'>): [number, number] {
  const [width, height] = Object.entries(papers).find(([name]) => name === size)?.[1] ?? papers.letter
  return orientation === 'landscape' ? [height, width] : [width, height]
}

/** How wide the text is, in pixels at full size. */
export const textWidth = (settings: DocumentPageSettings): number =>
  (paperOf(settings)[0] - settings.marginLeft - settings.marginRight) * 96

/** Text needs at least this much room between two margins, in inches. */
export const leastRoom = 1

/** The same settings with margins that leave room for the text, on paper that is smaller now or lies the other way. */
export function fitMargins(settings: DocumentPageSettings): DocumentPageSettings {
  const [width, height] = paperOf(settings)
  const { marginTop, marginBottom, marginLeft, marginRight } = settings
  const across = Math.min(1, (width - leastRoom) / (marginLeft + marginRight))
  const down = Math.min(1, (height - leastRoom) / (marginTop + marginBottom))
  return {
    ...settings,
    marginTop: marginTop * down,
    marginBottom: marginBottom * down,
    marginLeft: marginLeft * across,
    marginRight: marginRight * across,
  }
}

export type MarginPlace = 'header' | 'footer'
const slots = ['Left', 'Center', 'Right'] as const
type MarginField = `${'header' | 'footer' | `${'first' | 'even'}${'Header' | 'Footer'}`}${(typeof slots)[number]}`

/** The three fields that hold what stands above or below the text of a page. */
export function marginFields(settings: DocumentPageSettings, place: MarginPlace, page: number): MarginField[] {
  const own = place === 'header' ? 'Header' : 'Footer'
  if (page === 1 && settings.differentFirstPage) return slots.map((slot) => `first${own}${slot}` as const)
  if (page % 2 === 0 && settings.differentOddEven) return slots.map((slot) => `even${own}${slot}` as const)
  return slots.map((slot) => `${place}${slot}` as const)
}

/** What was written for the start, the middle and the end of the line above or below the text, with its page fields. */
export function marginTexts(settings: DocumentPageSettings, place: MarginPlace, page = 3): string[] {
  const fields = marginFields(settings, place, page)
  const own = fields.map((field) => settings[field])
  if (fields[0] !== `${place}Left`) return own
  const parts = own.some(Boolean) ? own : [settings[`${place}Text`], '', '']
  const [edge, side = 'center'] = settings.pageNumberPosition.split('-')
  const numbered = { left: 0, center: 1, right: 2 }[side]
  if (settings.showPageNumbers && edge === (place === 'header' ? 'top' : 'bottom') && numbered !== undefined)
    parts[numbered] = parts[numbered] || '{{page}}'
  return parts
}

export const pageFields = /\{\{(page|pages|date|title)\}\}/gi

type Numbered = { title: string; page: number; pages: number; language: string }

/** What the page fields say on a page. */
export const pageFieldValues = ({ title, page, pages, language }: Numbered): { [field: string]: string } => ({
  page: String(page),
  pages: String(pages),
  date: new Date().toLocaleDateString(language, { dateStyle: 'long' }),
  title,
})

/** What a section sets itself. */
export type SectionSettings = {
  orientation?: string
  marginTop?: number | null
  marginBottom?: number | null
  marginLeft?: number | null
  marginRight?: number | null
  /** Its three parts are held apart by tabs. */
  headerText?: string
  footerText?: string
}

/** What a stored section says of itself. */
export function readSectionSettings({ dataset }: HTMLElement): SectionSettings {
  const { orientation, headerText, footerText } = dataset
  const margin = (text: string | undefined) => (text === undefined ? null : Number(text))
  return {
    orientation,
    headerText,
    footerText,
    marginTop: margin(dataset.marginTop),
    marginBottom: margin(dataset.marginBottom),
    marginLeft: margin(dataset.marginLeft),
    marginRight: margin(dataset.marginRight),
  }
}

/** The settings that hold in a section: its own, and for the rest those of the document. */
export function settingsOfSection(settings: DocumentPageSettings, section: SectionSettings): DocumentPageSettings {
  const { headerText, footerText, orientation } = section
  const written = (place: MarginPlace, text: string | undefined) => {
    if (!text) return {}
    const [left = '', center = '', right = ''] = text.split('\t')
    return { [`${place}Left`]: left, [`${place}Center`]: center, [`${place}Right`]: right }
  }
  return fitMargins({
    ...settings,
    ...(orientation === 'landscape' && { orientation }),
    ...Object.fromEntries(margins.map((name) => [name, section[name] ?? settings[name]])),
    ...written('header', headerText),
    ...written('footer', footerText),
    ...((headerText || footerText) && { differentOddEven: false }),
  })
}
