/** What a search asks for besides its words. Names stand as people read them; days as `2026-05-14`. */
export type SearchFilters = {
  authorName?: string
  channelName?: string
  dateFrom?: string
  dateTo?: string
  hasFile?: boolean
  hasLink?: boolean
  hasReaction?: boolean
  isPinned?: boolean
  isThread?: boolean
}
export type ChatSearch = { textQuery: string; filters: SearchFilters }

const named = { authorName: 'from', channelName: 'in', dateFrom: 'after', dateTo: 'before' } as const
const switches = {
  hasFile: 'has:file',
  hasLink: 'has:link',
  hasReaction: 'has:reaction',
  isPinned: 'is:pinned',
  isThread: 'is:thread',
} as const
const quoted = (text: string) => `"${text.replaceAll('"', '')}"`

/** A search as one line of text, which can be typed, kept and read again. */
export function buildSearchQuery({ textQuery, filters }: ChatSearch): string {
  const { authorName, channelName, dateFrom, dateTo } = filters
  return [
    textQuery.trim(),
    authorName && `from:${quoted(authorName)}`,
    channelName && `in:${quoted(channelName)}`,
    dateFrom && `after:${dateFrom}`,
    dateTo && `before:${dateTo}`,
    ...Object.entries(switches).map(([name, token]) => filters[name as keyof typeof switches] && token),
  ]
    .filter(Boolean)
    .join(' ')
}

const token = /(?<=^|\s)(from|in|after|before|has|is):(?:"([^"]*)"|(\S+))(?=\s|$)/gi

export function readSearchQuery(query: string): ChatSearch {
  const filters: SearchFilters = {}
  const textQuery = query.replace(token, (all, key: string, quote?: string, word?: string) => {
    const value = quote ?? word ?? ''
    const wanted = `${key.toLowerCase()}:${value.toLowerCase()}`
    const isSwitch = Object.entries(switches).find(([, written]) => written === wanted)
    const isName = Object.entries(named).find(([, written]) => written === key.toLowerCase())
    if (isSwitch) {
      Object.assign(filters, { [isSwitch[0]]: true })
      return ''
    }
    if (!isName || !value) return all
    if (/^(after|before)$/i.test(key) && !/^\d{4}-\d{2}-\d{2}$/.test(value)) return all
    Object.assign(filters, { [isName[0]]: value.replace(/^[@#]/, '') })
    return ''
  })
  return { textQuery: textQuery.replace(/\s+/g, ' ').trim(), filters }
}

/** The words that all have to be there; what stands in quotation marks is one. */
export const wordsOf = (textQuery: string): string[] =>
  [...textQuery.matchAll(/"([^"]+)"|(\S+)/g)].map(([, phrase, word = '']) => phrase ?? word)
