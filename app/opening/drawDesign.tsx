import { OpeningFrame, PagePlace, panelsBeside } from '~/modules/create/services/access/OpeningFrame'
import { drawnEvent } from '~/packages/core/boot/bootContract'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { type Design, metadataOf } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { useIsPinned } from '~/shared/editor/frame/useIsPinned'
import { markupOf } from './plainReact'

/** More takes longer to draw twice than the application takes to arrive. */
const most = { letters: 300_000, elements: 1000 }

const kinds = ['design', 'presentation', 'whiteboard']

/** What the editor shows first, where it would show the design at all. */
function Opening({ design }: { design: Design }) {
  const isPinned = useIsPinned()
  const [first] = pagesOf(design)
  if (!first || first.elements.length > most.elements) return null
  return (
    <OpeningFrame name={design.name} back={<span className="w-rail" />} isWaiting>
      <PagePlace size={design} panels={panelsBeside(design)} isPinned={isPinned}>
        {/* The language in which it writes the date is not known yet. */}
        <WholePage page={framedPage({ ...first, showDate: false })} />
      </PagePlace>
    </OpeningFrame>
  )
}

/** The looks of the application. Nothing is drawn without them. */
async function styles(): Promise<void> {
  if (document.readyState === 'loading')
    await new Promise((done) => document.addEventListener('readystatechange', done, { once: true }))
  const sheet = document.querySelector<HTMLLinkElement>('link[rel=stylesheet]')
  if (sheet && !sheet.sheet) await new Promise((done) => sheet.addEventListener('load', done, { once: true }))
}

async function readDesign(): Promise<Design | undefined> {
  const answer = await window.__zorvexOpenedDesign
  // The application was faster.
  if (!answer?.ok || answer.bodyUsed) return undefined
  const text = await answer.clone().text()
  return text.length > most.letters ? undefined : JSON.parse(text)
}

/** Draws a design in the frame to come while React and the application are still on their way. */
async function drawDesign(): Promise<void> {
  const [design] = await Promise.all([readDesign(), styles()])
  const frame = document.querySelector('#root > .boot-frame')
  const isShown = design && !design.trashed_at && kinds.includes(design.kind ?? 'design')
  if (!frame || !isShown || metadataOf(design.content ?? {}).pending_import) return
  const markup = markupOf(<Opening design={design} />)
  if (!markup) return
  const drawing = document.createElement('div')
  drawing.className = 'fixed inset-0'
  drawing.innerHTML = markup
  const place = document.createElement('div')
  place.className = 'contents'
  const main = drawing.querySelector('main')
  place.append(...(main?.childNodes ?? []))
  main?.append(place)
  frame.after(drawing)
  window.__zorvexFirstPicture = { id: design.id, name: design.name, place }
}

/** Once the browser has shown it. A page in the background is not drawn, and waits for nothing. */
const shown = () =>
  new Promise<unknown>((done) => (document.hidden ? done(null) : requestAnimationFrame(() => setTimeout(done))))

void drawDesign()
  .then(() => window.__zorvexFirstPicture && shown())
  .finally(() => dispatchEvent(new Event(drawnEvent)))
