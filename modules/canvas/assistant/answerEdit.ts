/*
 * Changes the open page as a wish asks. The page is described to the model under aliases, and its
 * answer is turned back into element ids, supplied with pictures and fonts, and applied to a
 * result that is not yet written. carryOut then writes the prepared change as one step and words
 * the reply. If the answer asks for something to be generated, the work goes to generate and its
 * edits are not applied. The person can keep working during the waits, so elements are read once
 * for the question and again when the answer is applied.
 */
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { layerName } from '~/modules/canvas/editor/panels/layerRows'
import { translations } from '~/packages/core/translations'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { withMembers } from '~/shared/drawing/page/elementTree'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { elementsOfAnswer, groundOfAnswer } from './answeredElements'
import { pageInUse } from '~/modules/canvas/editor/pages/framePages'
import { remapFontEdits } from './brandFonts'
import { changeOfResult, type Prepared } from './changeOfResult'
import { family } from './editFields'
import { applyAiEditResult, type EditAnswer, readEditAnswer, remapEditIds } from './editResult'
import { generate, wantedKind } from './generate'
import { brandLines, editInstruction, explicitLines } from './instructions'
import { digestOfPage, summarizeCanvas } from './pageDigest'
import { findPictureFor } from './pictures'
import { siteLines } from './siteContext'
import { styleLines } from './styleOfWish'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import { type Answer, askModel, type Wish } from './wish'

const { t } = translations

/** What is chosen comes first, then what is in view. */
function rankIn({ design, view }: CanvasEditor, elements: CanvasElement[]): (element: CanvasElement) => number {
  // Selection, view and boxes are read once here, so the ranks don't shift while a list is being
  // sorted by them.
  const chosen = new Set(withMembers(elements, design.state.get().selectedIds).map(({ id }) => id))
  const [seen, boxes] = [view.seen(), view.boxes()]
  return ({ id }) => {
    if (chosen.has(id)) return 0
    // An element without a box ranks last, as if out of view. A partial overlap is enough: with a
    // view from 0 to 500, a box starting at 490 is seen and one at 500 is not.
    const box = boxes.boxOf(id)
    const isSeen =
      box &&
      box.x < seen.x + seen.width &&
      box.x + box.width > seen.x &&
      box.y < seen.y + seen.height &&
      box.y + box.height > seen.y
    return isSeen ? 1 : 2
  }
}

const leftWords = (count: number) =>
  t('editor:aiAssistant.left', {
    defaultValue_one: '{{count}} thing stays as it is: it is locked, or the template fixes it.',
    defaultValue_other: '{{count}} things stay as they are: they are locked, or the template fixes them.',
    count,
  })

const mostNamed = 5

/** What an answer can't change, by name: whatever it says of that is not true. */
function untouchedWords(ids: string[], elements: CanvasElement[]): string {
  const names = elements.filter(({ id }) => ids.includes(id)).map((element) => layerName(element))
  // Equal names are merged before the cut: six things called "Logo" and one "Title" give both
  // names. With nothing to name, the text stays empty and the callers leave it out.
  const list = new Intl.ListFormat(translations.language).format([...new Set(names)].slice(0, mostNamed))
  return (
    list && t('editor:aiAssistant.untouched', 'Left as it was, as I can’t change that: {{names}}.', { names: list })
  )
}

/** Writes a prepared change into the design, as one step, and says what became of it. */
export function carryOut(
  { design }: CanvasEditor,
  { change, changedIds, left }: Prepared,
  said: string,
  untouched = '',
): Answer {
  const { editingId } = design.state.get()
  // Whoever writes in a text that is being changed has to see that.
  if (editingId && changedIds.includes(editingId)) design.commitInteraction()
  // An empty change is never run, and a run that is refused counts as nothing done.
  const isDone = change.actions.length > 0 && design.run(change)
  const words = [left > 0 && leftWords(left), untouched].filter(Boolean).join(' ')
  // What the model said is left out here, since it tells of changes that did not happen.
  if (!isDone) return { content: words || t('editor:aiAssistant.nothingChanged', 'Nothing was changed.') }
  mark(design, changedIds)
  return { content: [said, words].filter(Boolean).join(' '), isStep: true }
}

/**
 * In milliseconds, as the timer takes it.
 */
const markedFor = 2000

function mark(design: CanvasEditor['design'], ids: string[]): void {
  // Ids that the change has deleted are no longer found and drop out.
  const markedIds = ids.filter(design.store.find)
  design.update({ markedIds })
  setTimeout(() => {
    // Compares the array itself, not its contents. With marks set at 0 and 1.5 seconds, the first
    // timer finds a newer array and leaves it alone; that one is cleared at 3.5.
    if (design.state.get().markedIds === markedIds) design.update({ markedIds: undefined })
  }, markedFor)
}

/**
 * Collects the typefaces from changed and new elements alike. Values come from the model, so
 * whatever isn't a string is dropped.
 */
const familiesIn = ({ edits = [], creations = [] }: EditAnswer): string[] =>
  [
    ...edits.flatMap(({ property, value }) => (property === 'fontFamily' ? value : [])),
    ...creations.map(({ fontFamily }) => fontFamily),
  ].filter((name) => typeof name === 'string')

/** No text can be measured before its typeface is there. */
export const loadFonts = (families: string[], { fonts }: Pick<Wish, 'fonts'>) =>
  Promise.all([...new Set(families)].filter(family).map((name) => ensureFontLoaded(name, fonts, [400, 700])))

/** Changes the open page as it was asked for, at once and as one step. */
export async function answerEdit(wish: Wish): Promise<Answer> {
  const { editor, request, brand, brandName, tell, signal } = wish
  const { design } = editor
  // The id is held for the whole run: whoever turns to another page meanwhile still gets the
  // change on the page that was asked about.
  const { pageId, selectedIds } = design.state.get()
  const page = design.store.page(pageId)
  if (!page) return { content: t('editor:aiAssistant.nothingChanged', 'Nothing was changed.') }
  const { elements } = page
  // On an open canvas new things go into the frame that is in use.
  const sheet = pageInUse(editor) ?? page
  const { lines, aliases, left } = digestOfPage(elements, rankIn(editor, elements))
  const chosen = selectedIds.flatMap((id) => design.store.find(id) ?? [])
  // The aliases turned round, so that the selection and the frame are called what the list calls
  // them. A selected element without an alias is left off the selected line.
  const nameOf = new Map([...aliases].map(([name, id]) => [id, name]))
  const said = await askModel(wish, {
    system: editInstruction,
    lines: [
      summarizeCanvas(elements, chosen, sheet.width, sheet.height) ||
        `Canvas: ${sheet.width}×${sheet.height}, nothing lies on it yet.`,
      chosen.length > 0
        ? `Selected: ${chosen
            .slice(0, 200)
            .flatMap(({ id }) => nameOf.get(id) ?? [])
            .join(', ')}`
        : '',
      sheet === page
        ? ''
        : `The page is the frame ${nameOf.get(sheet.id) ?? ''}: new things lie there, from its corner. Its background is a color or a gradient, never a picture.`,
      `Page background: ${sheet.background?.gradient ?? sheet.background?.color ?? '#ffffff'}`,
      'Elements, the most important first:',
      lines,
      left > 0 ? `${left} more elements are not listed.` : '',
      ...brandLines(brand, brandName),
      ...siteLines(wish.site),
      ...(await styleLines(wish)),
      ...explicitLines(extractExplicitContent(request)),
      '',
      `Request: ${request}`,
    ],
  })
  const asked = readEditAnswer(said)
  const wanted = wantedKind(asked.make)
  // Leaves before anything is applied, so such an answer makes its one thing and changes no
  // element here.
  if (wanted) return generate(wanted.kind, { ...wish, subject: wanted.prompt })
  const answer = remapEditIds(asked, aliases)
  const byId = new Map(elements.map((element) => [element.id, element]))
  // Fonts are mapped to the brand before they are loaded below, so the ones that get loaded are
  // the ones that will be used.
  const ofBrand = { ...answer, edits: remapFontEdits(answer.edits ?? [], brand.fonts, byId) }
  const sources = { findPicture: findPictureFor(wish), logos: brand.logos }
  // These three don't need each other and run together, but all must be there before the change is
  // built. New things are measured against the sheet, which can be a frame on the page.
  const [created, ground] = await Promise.all([
    elementsOfAnswer(answer.creations ?? [], sheet, sources),
    // Frames are filled with paint alone: a picture would be paid for, and lost.
    groundOfAnswer(answer.pageBackground, sheet, sheet === page ? sources : {}),
    loadFonts(familiesIn(ofBrand), wish),
  ])
  // What was done meanwhile counts.
  const latest = () => design.store.page(pageId)?.elements ?? []
  // The ids were already mapped back, hence the empty map. elements is what the model was shown;
  // latest reads the store at the moment it is called and gives an empty list if the page is gone.
  const result = await applyAiEditResult(ofBrand, elements, new Map(), { ...sources, latest, onProgress: tell, signal })
  // Pictures may have taken a while; a stop during that time ends here, before anything is
  // written.
  signal.throwIfAborted()
  const { updates, creations, deletions, duplications, pageBackground } = result
  const untouched = untouchedWords(result.leftAlone, elements)
  if (updates.length + creations.length + deletions.length + duplications.length === 0 && !pageBackground) {
    // What it tells of changes that nothing here can take is not true.
    const isQuestion = !answer.edits?.length && !answer.imageGenerations?.length
    const nothing = t('editor:aiAssistant.nothingChanged', 'Nothing was changed.')
    // The model's message is passed on only if it proposed no edits and no pictures, as with an
    // answer to a question. Otherwise the reply says that nothing changed and names what could not
    // be touched.
    return { content: (isQuestion && result.message) || [nothing, untouched].filter(Boolean).join(' ') }
  }
  // The change is prepared only now, after the last wait, and run straight away, so nothing can
  // alter the design in between.
  return carryOut(
    editor,
    changeOfResult(design, result, { pageId, sheetId: sheet.id, created, ground }),
    result.summary,
    untouched,
  )
}
