import { quoted } from '~/packages/core/languages/quoted'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { inSentence } from '~/packages/core/languages/inSentence'
import { translations } from '~/packages/core/translations'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { HistoryStep } from '~/shared/editor/history/editorHistory'
import { actionsBetween } from './undoSteps'

type Step = Pick<HistoryStep<DesignPage[]>, 'name' | 'label' | 'before' | 'after'>
type Touched = { added: CanvasElement[]; removed: CanvasElement[]; changed: CanvasElement[] }

const acts: Record<string, 'add' | 'delete' | 'write' | 'move' | 'change' | undefined> = {
  'editor:history.add': 'add',
  'editor:history.paste': 'add',
  'editor:history.duplicate': 'add',
  'editor:history.delete': 'delete',
  'editor:history.write': 'write',
  'editor:history.move': 'move',
  'editor:history.change': 'change',
}
const longest = 40

/** Without what lies in another one of them. */
const outermost = (elements: CanvasElement[]) => {
  const ids = new Set(elements.map(({ id }) => id))
  return elements.filter(({ parentId }) => !ids.has(parentId ?? ''))
}
/** Without the containers that only follow what lies in them. */
const innermost = (elements: CanvasElement[]) => {
  const containers = new Set(elements.map(({ parentId }) => parentId))
  return elements.filter(({ id }) => !containers.has(id))
}

const known = new WeakMap<DesignPage[], Touched>()

function touchedBy({ before = [], after = [] }: Step): Touched {
  const found = known.get(after)
  if (found) return found
  const touched: Touched = { added: [], removed: [], changed: [] }
  const ids = new Set<string>()
  for (const action of actionsBetween(before, after)) {
    if (action.type === 'ADD_ELEMENT') touched.added.push(...action.elements)
    if (action.type === 'REMOVE_ELEMENT') touched.removed.push(...action.elements)
    if (action.type === 'UPDATE_ELEMENT') ids.add(action.elementId)
  }
  touched.changed = after.flatMap(({ elements }) => (ids.size ? elements.filter(({ id }) => ids.has(id)) : []))
  known.set(after, touched)
  return touched
}

/** The table in whose cells a step has written. */
export function writtenTable(step: Step): string | undefined {
  if (acts[step.label?.key ?? ''] !== 'write') return undefined
  const { added, changed } = touchedBy(step)
  return [...added, ...changed].find(({ tableConfig }) => tableConfig)?.id
}

/** What is new in the cells of a table. */
function writtenCells({ before = [], after = [] }: Step, tableId: string): string {
  const cellsIn = (pages: DesignPage[]) => {
    const table = pages.flatMap(({ elements }) => elements).find(({ id }) => id === tableId)
    return table?.tableConfig?.cells.flat().map(({ text }) => text?.trim()) ?? []
  }
  const former = cellsIn(before)
  return cellsIn(after)
    .filter((words, index) => words && words !== former[index])
    .join(', ')
}

/** As Layers name it; what nobody has named is called by its kind. */
function nameOf(elements: CanvasElement[]): string {
  const [first, ...others] = elements
  if (!first || others.length > 0)
    return translations.t('editor:details.chosen', '{{count}} elements', { count: elements.length })
  const name = layerName(first).slice(0, longest)
  const isOwn = first.isNamed || first.text?.trim() || ['image', 'logo', 'video'].includes(first.type)
  return isOwn ? quoted(name) : inSentence(name.charAt(0)) + name.slice(1)
}

/** What a step did, and to what. Steps that say it themselves keep their name. */
export function nameOfStep(step: Step): string {
  const { t } = translations
  const act = acts[step.label?.key ?? '']
  const { added, removed, changed } = act ? touchedBy(step) : { added: [], removed: [], changed: [] }
  const [newest, gone, touched] = [outermost(added), outermost(removed), innermost(changed)]
  const table = writtenTable(step)
  const written = [...newest, ...touched].find(({ text }) => text?.trim())
  const words = table ? writtenCells(step, table) : written && layerName({ ...written, isNamed: false })
  if (act === 'write' && words)
    return t('editor:history.wrote', 'Wrote “{{words}}”', { words: words.slice(0, longest) })
  if (act === 'delete' && gone.length > 0)
    return t('editor:history.deleted', 'Deleted {{name}}', { name: nameOf(gone) })
  if (newest.length > 0) return t('editor:history.added', 'Added {{name}}', { name: nameOf(newest) })
  if (act === 'move' && touched.length > 0)
    return t('editor:history.moved', 'Moved {{name}}', { name: nameOf(touched) })
  if (act === 'change' && touched.length > 0)
    return t('editor:history.changed', 'Changed {{name}}', { name: nameOf(touched) })
  return step.name
}
