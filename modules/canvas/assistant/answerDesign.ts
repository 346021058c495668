/*
 * Makes a whole page for a wish and puts it into the design. A fitting template is filled with new
 * words by the model; where none fits or its content has no page, the model draws the page itself.
 * Either result then gets the given headline back, is dressed in the brand's look or keeps its
 * own, and has its texts fitted. Only then does addDesignedPage write it, as a single change, so
 * an error or an abort before that point never reaches the design.run call here.
 */
import { applyBrandKitToPages, type WornBrand } from '~/modules/canvas/brand/applyBrandKit'
import { keepReadable, type OfferedColor } from '~/modules/canvas/colors/keepReadable'
import { copyElements } from '~/modules/canvas/commands/copyElements'
import { insertPages } from '~/modules/canvas/commands/pages'
import type { Change } from '~/modules/canvas/document/designStore'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { inFrames, newFrameFor, pageInUse, pagesIn } from '~/modules/canvas/editor/pages/framePages'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { resizePage } from '~/modules/canvas/resize/resizePage'
import { filledPages } from '~/modules/canvas/templates/templatePages'
import { UnreadableReply } from '~/packages/core/ai/replyObject'
import { translations } from '~/packages/core/translations'
import { fitChangedTexts, withWholeWords } from '~/shared/drawing/settling/fitChangedTexts'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { isRightKind, matchTemplateForPrompt } from '~/shared/drawing/templates/matching/matchTemplate'
import { detectStyleIntent } from '~/shared/drawing/templates/matching/styleIntent'
import { framesOn } from '~/shared/drawing/page/framesOn'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import { templateToSignature } from '~/shared/drawing/templates/matching/templateSignature'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { elementsOfAnswer, groundOfAnswer } from './answeredElements'
import { loadFonts } from './answerEdit'
import { askLabel, patchOf } from './changeOfResult'
import { applyAiEditResult, readEditAnswer } from './editResult'
import { brandLines, designInstruction, explicitLines, fillInstruction } from './instructions'
import { digestOfPage } from './pageDigest'
import { findPictureFor } from './pictures'
import { siteLines } from './siteContext'
import { askedColors, brandGuides, styleLines, templatesFor } from './styleOfWish'
import { type Answer, askModel, type Wish } from './wish'

const { t } = translations

/** Nearly the same shape: of another one too little would stay as it was drawn. */
const isAlike = (one: { width: number; height: number }, other: { width: number; height: number }) =>
  Math.abs(Math.log(one.width / one.height / (other.width / other.height))) < 0.3

/** The template that the wish names, else the best one of its kind; nothing where none really fits. */
async function templateFor(
  wish: Wish,
  page: DesignPage,
): Promise<{ template: CanvasTemplate; isNamed: boolean } | undefined> {
  const { request } = wish
  // Asked without templates at first, just to learn whether the wish names one. That name goes
  // into the fetch, and the second call matches it against what was fetched.
  const { likeReference } = detectStyleIntent(request, []) ?? {}
  // A failed fetch counts as having no templates, so the page gets drawn instead.
  const templates = await templatesFor(wish, likeReference ?? '').catch(() => [])
  if (likeReference) {
    const [named] = detectStyleIntent(request, templates.map(templateToSignature))?.matchedSignatures ?? []
    // A match is believed only if its name contains the words of the wish, ignoring case: "spring"
    // accepts "Spring Fair". A template named this way skips the check of shape.
    const isMeant = named?.name.toLowerCase().includes(likeReference.toLowerCase())
    const template = isMeant ? templates.find(({ id }) => id === named?.id) : undefined
    if (template) return { template, isNamed: true }
  }
  // The limit of 0.3 on the logarithm lets ratios differ by a factor of about 1.35. For a square
  // page, 1080×1350 passes (ln 1.25 ≈ 0.22) and 1080×1920 does not (ln 1.78 ≈ 0.58).
  const match = matchTemplateForPrompt(
    request,
    templates.filter((template) => isAlike(template, page)),
  )
  // Even the best match can be of the wrong kind; undefined then leads to a drawn page.
  return match && isRightKind(match) ? { template: match.template, isNamed: false } : undefined
}

/**
 * Filling a template and drawing a page both send these lines, so a change here reaches both
 * prompts.
 */
const wishLines = async (wish: Wish) => [
  // The look of a customer takes the place of one's own.
  ...(wish.site ? siteLines(wish.site) : brandLines(wish.brand, wish.brandName)),
  ...(await brandGuides(wish)),
  ...(await styleLines(wish)),
  ...explicitLines(extractExplicitContent(wish.request)),
  '',
  `Request: ${wish.request}`,
]

/** The first page of a template with words for what is asked. */
async function filledTemplate(wish: Wish, template: CanvasTemplate, to: DesignPage): Promise<DesignPage | undefined> {
  const content = await fetchTemplateContent(template.id, { language: translations.language, signal: wish.signal })
  // Only the first page is used. Content that is missing or has no pages gives undefined, on which
  // answerDesign draws the page instead.
  const [first] = filledPages(content?.pages ?? [])
  if (!first) return undefined
  // Comes before the resizing, which fits whole words and so needs the typefaces to measure with.
  await loadFonts(
    first.elements.flatMap(({ fontFamily }) => fontFamily ?? []),
    wish,
  )
  const { page } = resizePage(first, { width: to.width, height: to.height }, withWholeWords)
  // The aliases, updates and deletions below all go by the ids of these copies, so copying has to
  // come before the digest.
  const { elements } = copyElements(page.elements, { x: 0, y: 0 })
  // The model is told of texts and pictures alone; other shapes get no alias here and stay as the
  // template has them.
  const changing = elements.filter(({ type }) => type === 'text' || type === 'image')
  const { lines, aliases } = digestOfPage(changing, () => 0)
  const said = await askModel(wish, {
    system: fillInstruction,
    lines: [`Template "${template.name}", ${to.width}×${to.height}:`, lines, ...(await wishLines(wish))],
  })
  const answer = readEditAnswer(said)
  // Edits of other properties are dropped, so an answer that also moves or recolours a text can't
  // disturb the layout that way.
  const words = (answer.edits ?? []).filter(({ property }) => property === 'text')
  // With its old words the template would pass for what was asked.
  if (words.length === 0 && changing.some(({ type }) => type === 'text'))
    throw new UnreadableReply('It has no words for the template')
  const result = await applyAiEditResult({ ...answer, edits: words }, elements, aliases, {
    findPicture: findPictureFor(wish),
    onProgress: wish.tell,
    signal: wish.signal,
  })
  // Of the result just the updates and deletions are used. If an element had two updates, the
  // later one would win in this map.
  const patches = new Map(result.updates.map(({ elementId, updates }) => [elementId, updates]))
  const gone = new Set(result.deletions)
  return {
    ...page,
    elements: elements
      .filter(({ id }) => !gone.has(id))
      .map((element) => {
        const updates = patches.get(element.id)
        return updates ? { ...element, ...patchOf(element, updates) } : element
      }),
  }
}

async function drawnPage(wish: Wish, to: DesignPage): Promise<DesignPage> {
  const said = await askModel(wish, {
    system: designInstruction,
    lines: [`Page: ${to.width}×${to.height} pixels.`, ...(await wishLines(wish))],
  })
  const { error, creations = [], pageBackground } = readEditAnswer(said)
  // An error reported by the model is thrown, so no half-made page goes further.
  if (error) throw new Error(error)
  wish.tell(t('editor:aiAssistant.laying', 'Laying out the page…'))
  // The answer comes from a model, so a font family may be something other than a string; such
  // values are skipped.
  await loadFonts(
    creations.flatMap(({ fontFamily }) => (typeof fontFamily === 'string' ? fontFamily : [])),
    wish,
  )
  const sources = { findPicture: findPictureFor(wish), logos: wish.brand.logos }
  // Settled before the elements, because they are built for a page that already has this
  // background. Without an answer for it the page keeps its own.
  const background = (await groundOfAnswer(pageBackground, to, sources)) ?? to.background
  const elements = await elementsOfAnswer(creations, { ...to, background }, sources)
  // Otherwise an empty page would be put into the design and announced as ready.
  if (elements.length === 0) throw new UnreadableReply('It lays nothing on the page')
  return { ...to, background, elements }
}

/**
 * Spacing and letter case don't count: "Spring  Fair " equals "spring fair".
 */
const sameWords = (one: string, other: string) =>
  one.replaceAll(/\s+/g, ' ').trim().toLowerCase() === other.replaceAll(/\s+/g, ' ').trim().toLowerCase()

/** The headline stands as it was given, whatever the model made of it: in its own text, else in the largest one. */
export function withHeadline(elements: CanvasElement[], headline: string | null): CanvasElement[] {
  if (!headline) return elements
  // Sorting makes a new array, so the stacking order in elements is untouched. A text without a
  // size counts as 0 and comes last.
  const texts = elements
    .filter(({ type }) => type === 'text')
    .toSorted((one, other) => (other.fontSize ?? 0) - (one.fontSize ?? 0))
  // For the headline "Spring Fair", a small text "SPRING FAIR" is chosen over a larger "Welcome";
  // only without such a text is the largest one overwritten.
  const own = texts.find(({ text = '' }) => sameWords(text, headline)) ?? texts[0]
  if (!own || own.text === headline) return elements
  // Both fields can still carry the old words with their formatting, so they are dropped along
  // with the old text.
  const { richText: _markup, content: _runs, ...plain } = own
  return elements.map((element) => (element === own ? { ...plain, text: headline } : element))
}

/**
 * With keepsColors the page stays in the colours it came with; asked holds colours that stand in
 * for those of the brand. answerDesign never sets both.
 */
type Colors = { keepsColors: boolean; asked?: OfferedColor[] }

/** A brand in other colours. */
const inColors = (brand: WornBrand, colors: OfferedColor[]): WornBrand => ({
  ...brand,
  colors,
  textStyles: brand.textStyles.map(({ color: _color, ...style }) => style),
})

/** In the look of the brand, with texts that fit where they stand. Where another look was asked for its colours stay. */
async function finished(wish: Wish, page: DesignPage, { keepsColors, asked }: Colors): Promise<DesignPage> {
  const brand = asked ? inColors(wish.brand, asked) : wish.brand
  // Emptied lists leave nothing to recolour or restyle with, while the other parts of the brand
  // are still passed on.
  const worn = keepsColors ? { ...brand, colors: [], fonts: [], textStyles: [] } : brand
  // Comes before dressing and fitting, since the new typefaces change how wide the texts run.
  await loadFonts(
    [...worn.fonts, ...worn.textStyles].flatMap((one) => ('family' in one ? one.family : (one.fontFamily ?? []))),
    wish,
  )
  const [dressed = page] = applyBrandKitToPages([page], worn, { applyPageBackground: true })
  // Takes the colours from brand, not from worn, whose list is empty in this case.
  const readable = keepsColors ? keepReadable(dressed, brand.colors, page) : dressed
  // Fitting comes last, because dressing can change typefaces and with them the space a text
  // needs.
  return fitChangedTexts([], [readable]).pages[0] ?? readable
}

/** On an empty page the design lies on that; else it is a page of its own behind the open one, or a frame beside the open one. */
function placed(editor: CanvasEditor, open: DesignPage | undefined, page: DesignPage): { change: Change; id: string } {
  const { store } = editor.design
  const { elements, background, width, height } = page
  // With no open page the comparison is with undefined and fails, so a new page or frame is made.
  if (open?.elements.length === 0) {
    const pageId = open.id
    // The ground takes over the id of the background it replaces, so the page keeps one and the
    // same background id.
    const ground = background && { ...background, id: open.background?.id ?? background.id }
    // Ground and elements travel in one change, so they are written together or not at all.
    const actions: Change['actions'] = [
      { type: 'UPDATE_PAGE', pageId, next: { background: ground } },
      { type: 'ADD_ELEMENT', pageId, elements },
    ]
    return { id: pageId, change: inFrames(store, { label: askLabel, actions }) }
  }
  const pages = store.pages.get()
  const name = t('editor:pages.numbered', 'Page {{number}}', { number: pages.length + 1 })
  // A fresh id is needed because a drawn page can carry the background of the page it was made
  // for, which stays in the design.
  const ground = background && { ...background, id: crypto.randomUUID(), ruledAs: undefined }
  const added = { id: crypto.randomUUID(), name, width, height, background: ground, elements }
  const { actions } = editor.isOpenCanvas
    ? { actions: newFrameFor(editor, added, open?.id) }
    : insertPages(pages, open?.id ?? '', [added])
  return { id: added.id, change: { label: askLabel, actions } }
}

/** Frames are filled with paint alone: there the picture behind all becomes what lies lowest. */
function withPictureInside(page: DesignPage): DesignPage {
  const { background, width, height, elements } = page
  // A background without an opacity counts as fully opaque, and one without a colour leaves white
  // paint behind the picture.
  const { type, imageSrc, imageStorageKey, imageOpacity = 100, color = '#ffffff' } = background ?? {}
  if (type !== 'image' || !imageSrc) return page
  // The background counts opacity in percent, an element from 0 to 1: 80 becomes 0.8.
  const look = { imageSrc, imageStorageKey, imageObjectFit: 'cover' as const, opacity: imageOpacity / 100 }
  const picture: CanvasElement = { id: crypto.randomUUID(), type, x: 0, y: 0, width, height, ...look }
  // The first element lies lowest, so the picture goes in front of the others in the list. The
  // input page itself isn't changed.
  return { ...page, background: { type: 'color', color }, elements: [picture, ...elements] }
}

/** Puts a finished page into the design as one step, and opens it. */
export function addDesignedPage(editor: CanvasEditor, openId: string, page: DesignPage): number | undefined {
  const { design, isOpenCanvas, view } = editor
  // A function, not a value: the pages are read again after the change to find the position of the
  // new one.
  const pagesNow = () => pagesIn(editor, design.store.pages.get())
  // The page may have gone while the model worked. A paged design then falls back to its first
  // page; an open canvas gets a new frame, which is also what the empty id from pageToFill leads
  // to.
  const open = pagesNow().find(({ id }) => id === openId) ?? (isOpenCanvas ? undefined : pagesNow()[0])
  const { id, change } = placed(editor, open, isOpenCanvas ? withPictureInside(page) : page)
  const { change: allowed } = openChange(design, change)
  // All or nothing: if permissions let through just one of two actions, neither is run, as a
  // ground without its texts would be half a page.
  if (allowed.actions.length < change.actions.length || !design.run(allowed)) return undefined
  if (isOpenCanvas) {
    // Read after the run, since the frame may exist only from then on.
    const canvas = design.store.page(design.state.get().pageId)
    const frame = canvas && framesOn(canvas).find((one) => one.id === id)
    design.select([id])
    if (frame) view.focus(frame)
  } else editor.handleSelectPage(id)
  // Counted from one, so that the first page gives 1 and passes the caller's test for a number.
  return pagesNow().findIndex((one) => one.id === id) + 1
}

/** The page that is to be filled. Where no frame is in use on an open canvas, it is still to come. */
export function pageToFill(editor: CanvasEditor): DesignPage | undefined {
  const { design, isOpenCanvas } = editor
  // Without a frame in use, a blank white sheet of the canvas's size stands in. Its empty id
  // matches no page, and that is how addDesignedPage knows to make a frame.
  const canvas = isOpenCanvas && design.store.page(design.state.get().pageId)
  const background = { type: 'color', color: '#ffffff' } as const
  return (
    pageInUse(editor) ?? (canvas ? { ...canvas, id: '', isEndless: undefined, background, elements: [] } : undefined)
  )
}

export const refusedByTemplate = () => t('editor:restricted.byTemplate', 'This design’s template does not allow it.')

/** A whole page for what somebody asks. */
export async function answerDesign(wish: Wish): Promise<Answer> {
  const { editor, request, brand, brandName, references, site, signal } = wish
  const open = pageToFill(editor)
  if (!open) return { content: t('editor:aiAssistant.nothingChanged', 'Nothing was changed.') }
  // A template would bring colours of its own.
  const found = site ? undefined : await templateFor(wish, open)
  // Undefined without a template or without a page in it, which leads to drawing. An unreadable
  // answer throws instead and is not followed by a drawn page.
  const ofTemplate = found && (await filledTemplate(wish, found.template, open))
  const page = ofTemplate ?? (await drawnPage(wish, open))
  // A headline named as such comes first, then quoted words; with neither, the texts stay as the
  // model wrote them.
  const { headline, quoted } = extractExplicitContent(request)
  const said = { ...page, elements: withHeadline(page.elements, headline ?? quoted) }
  // A template has colours of its own; what the model draws is in the look that was asked for.
  const asked = ofTemplate && askedColors(wish)
  // Colours asked for come first and rule out keeping. Otherwise a site, a style reference or a
  // template asked for by name keeps its own colours, while a template found by matching wears
  // those of the brand.
  const keepsColors =
    !asked && (!!site || references.length > 0 || (ofTemplate !== undefined && found?.isNamed === true))
  const dressed = await finished(wish, said, { keepsColors, asked })
  // The last point at which a stop takes effect: from here to the written change nothing waits.
  signal.throwIfAborted()
  const number = addDesignedPage(editor, open.id, dressed)
  if (!number) return { content: refusedByTemplate(), hasFailed: true }
  // The reply names the brand only if its look was really put on: no colours kept, no references,
  // and at least one brand colour.
  const isOfBrand = !keepsColors && references.length === 0 && brandName && brand.colors.length > 0
  if (editor.isOpenCanvas) {
    const content = isOfBrand
      ? t('editor:aiAssistant.frameReady', 'The frame is ready, in the look of {{brand}}.', { brand: brandName })
      : t('editor:aiAssistant.frameDone', 'The frame is ready.')
    return { content, isStep: true }
  }
  const content = isOfBrand
    ? t('editor:aiAssistant.pageReady', 'Page {{number}} is ready, in the look of {{brand}}.', {
        number,
        brand: brandName,
      })
    : t('editor:aiAssistant.pageDone', 'Page {{number}} is ready.', { number })
  return { content, isStep: true }
}
