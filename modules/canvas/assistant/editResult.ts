import { firstText, replyObject } from '~/packages/core/ai/replyObject'
import { translations } from '~/packages/core/translations'
import { isObject } from '~/packages/db/isObject'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { cleanFields, storedFields } from './editFields'
import { isCutShort } from './pageDigest'

type OfElement = { elementId: string }

/** What a model answers when it is asked to change a page. */
export type EditAnswer = {
  error?: string
  edits?: (OfElement & { property: string; value: unknown })[]
  imageGenerations?: (OfElement & { prompt: string })[]
  creations?: Record<string, unknown>[]
  deletions?: OfElement[]
  duplications?: (OfElement & Record<string, unknown>)[]
  pageBackground?: Record<string, unknown>
  summary?: string
  message?: string
}

export type ElementUpdate = OfElement & { updates: ElementPatch }

/** The same, ready for the page. */
export type AiEditResult = {
  updates: ElementUpdate[]
  creations: Record<string, unknown>[]
  deletions: string[]
  duplications: (OfElement & Record<string, unknown>)[]
  pageBackground?: Record<string, unknown>
  summary: string
  message?: string
  /** What an answer wanted to change, and stays as it is. */
  leftAlone: string[]
}

/** Models see short names in place of ids. */
export type AliasMap = ReadonlyMap<string, string>

/** The address of a picture and the key under which it is stored belong together: at the next opening the key decides. */
export type PlacedPicture = Pick<ElementPatch, 'imageSrc' | 'imageStorageKey'>
export type FindPicture = (prompt: string, place?: { width?: number; height?: number }) => Promise<PlacedPicture>

const lists = ['edits', 'imageGenerations', 'creations', 'deletions', 'duplications'] as const

/** What a model says, with lists that are some; words without an object are its answer to a question. */
export function readEditAnswer(said: string): EditAnswer & { make?: unknown } {
  if (!said.includes('{')) return { message: said }
  const answer = replyObject(said)
  const sound = lists.map((name) => {
    const list = answer[name]
    return [name, Array.isArray(list) ? list.filter(isObject) : undefined]
  })
  const words = ['error', 'summary', 'message'].map((name) => [name, firstText(answer, name) || undefined])
  return { ...answer, ...Object.fromEntries([...sound, ...words]) }
}

/** The answer with the ids of elements, wherever it names one. */
export function remapEditIds(answer: EditAnswer, aliases: AliasMap): EditAnswer {
  if (aliases.size === 0) return answer
  const mapped = <Named extends OfElement>(list: Named[] | undefined) =>
    list?.map((one) => ({ ...one, elementId: aliases.get(one.elementId) ?? one.elementId }))
  return {
    ...answer,
    edits: mapped(answer.edits),
    imageGenerations: mapped(answer.imageGenerations),
    deletions: mapped(answer.deletions),
    duplications: mapped(answer.duplications),
  }
}

/** Edits of what an answer may write, in a form that harms nothing. Whatever names no element here is for others to judge. */
function allowedEdits(edits: NonNullable<EditAnswer['edits']>, elements: CanvasElement[]) {
  const byId = new Map(elements.map((element) => [element.id, element]))
  return edits.flatMap((edit) => {
    const element = byId.get(edit.elementId)
    if (!element) return edit
    const { property } = edit
    const words = property === 'text' ? element.text : property === 'richText' ? element.richText : undefined
    if (isCutShort(words, edit.value)) return []
    const [value] = Object.values(cleanFields(element, { [edit.property]: edit.value }))
    return value === undefined ? [] : { ...edit, value }
  })
}

/** What an answer wanted to change, where nothing of that is left. */
const leftBy = (wanted: NonNullable<EditAnswer['edits']>, allowed: NonNullable<EditAnswer['edits']>): string[] => {
  const changed = new Set(allowed.map(({ elementId }) => elementId))
  return [...new Set(wanted.map(({ elementId }) => elementId))].filter((id) => !changed.has(id))
}

/** One update for each element. A new text takes the place of words with a look of their own. */
export function groupEditsByElement(edits: NonNullable<EditAnswer['edits']>): ElementUpdate[] {
  const byElement = new Map<string, Record<string, unknown>>()
  for (const { elementId, property, value } of edits) {
    const updates = byElement.get(elementId) ?? {}
    updates[property] = value
    if (property === 'text') Object.assign(updates, { richText: undefined, content: undefined })
    byElement.set(elementId, updates)
  }
  return [...byElement].map(([elementId, updates]) => ({ elementId, updates }))
}

/** Markup without the colours of its words. What lies behind them stays. */
export function stripTextColorStyles(markup: string): string {
  return markup
    .replaceAll(/(?<![\w-])(?:-webkit-text-fill-color|color)\s*:[^;"]*;?/gi, '')
    .replaceAll(/(?<![\w-])(?:-webkit-)?background-clip\s*:\s*text\s*;?/gi, '')
    .replaceAll(/\s+style="[\s;]*"/gi, '')
}

/** A new colour of a text reaches words that have one of their own. */
export function propagateTextFill(updates: ElementUpdate[], elements: CanvasElement[]): ElementUpdate[] {
  const texts = new Map(elements.flatMap((element) => (element.type === 'text' ? [[element.id, element]] : [])))
  return updates.map((update) => {
    const { elementId, updates: fields } = update
    const { richText, content } = texts.get(elementId) ?? {}
    const { fill } = fields
    if (typeof fill !== 'string') return update
    const next: ElementPatch = { ...fields }
    if (richText && !('richText' in fields)) next.richText = stripTextColorStyles(richText)
    if (Array.isArray(content) && content.length > 0 && !('content' in fields))
      next.content = content.map((run) => ({ ...run, fill }))
    return { elementId, updates: next }
  })
}

type Options = {
  findPicture: FindPicture
  /** The elements as they are once all pictures are there: somebody may have written in them meanwhile. */
  latest?: () => CanvasElement[]
  onProgress?: (text: string) => void
  signal?: AbortSignal
}

/** Makes an answer ready for the page, with all pictures that it asks for. Throws what the answer refuses. */
export async function applyAiEditResult(
  asked: EditAnswer,
  elements: CanvasElement[],
  aliases: AliasMap,
  { findPicture, latest = () => elements, onProgress, signal }: Options,
): Promise<AiEditResult> {
  if (asked.error) throw new Error(asked.error)
  const answer = remapEditIds(asked, aliases)
  const { edits = [], imageGenerations: wanted = [], creations = [], duplications = [], pageBackground } = answer
  const { t } = translations
  const pictures: ElementUpdate[] = []
  const targets = new Set([...elements.map(({ id }) => id), ...aliases.values()])
  const placeOf = new Map(elements.map((element) => [element.id, element]))
  if (wanted.length > 0)
    onProgress?.(t('editor:aiAssistant.images', 'Generating {{count}} image(s)…', { count: wanted.length }))
  for (const { elementId, prompt } of wanted) {
    if (!targets.has(elementId)) continue
    signal?.throwIfAborted()
    try {
      // oxlint-disable-next-line no-await-in-loop -- each costs its workspace something, and may be the last that it has
      pictures.push({ elementId, updates: await findPicture(prompt, placeOf.get(elementId)) })
    } catch (error) {
      console.warn(`Image generation failed for ${elementId}:`, error)
    }
  }
  const now = latest()
  const byId = new Map(now.map((element) => [element.id, element]))
  const allowed = allowedEdits(edits, now)
  const written = propagateTextFill(groupEditsByElement(allowed), now).map(({ elementId, updates: fields }) => {
    const element = byId.get(elementId)
    return { elementId, updates: element ? storedFields(element, fields) : fields }
  })
  const updates = [...written.filter(({ updates: fields }) => Object.keys(fields).length > 0), ...pictures]
  const deletions = answer.deletions?.map(({ elementId }) => elementId) ?? []
  const count = updates.length + creations.length + deletions.length + duplications.length + (pageBackground ? 1 : 0)
  const { message } = answer
  const summary =
    message || answer.summary || t('editor:aiAssistant.applied', 'Applied {{count}} change(s).', { count })
  return {
    updates,
    creations,
    deletions,
    duplications,
    pageBackground,
    summary,
    message,
    leftAlone: leftBy(edits, allowed),
  }
}
