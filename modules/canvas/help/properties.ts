import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { fitsKinds } from '~/modules/canvas/editor/inspector/sectionKinds'
import { type Text, text } from '~/packages/core/text'
import type { EditorTool } from '~/shared/editor/help/editorHelp'
import { pointTo } from '~/shared/editor/help/toolsInView'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { showToast } from '~/shared/ui/showToast'

type Property = {
  /** As it is called among the properties. */
  label: Text
  words: Text
  answer: Text
  /** Also there for those who work with few tools. */
  isBasic?: boolean
  /** What can have it; anything where nothing is said. */
  of?: Parameters<typeof fitsKinds>[0]
}

/** What people ask for by other words than those of the editor. */
const properties: Property[] = [
  {
    label: text('editor:curve.title', 'Curve'),
    of: 'text',
    isBasic: true,
    words: text('editor:help.curveWords', 'bend bent text words letters arc arch circle wave round path'),
    answer: text(
      'editor:help.curve',
      'Select the text and choose a form under **Curve**, such as an arc or a circle. **Bend** then says how much.',
    ),
  },
  {
    label: text('editor:photo.title', 'Image'),
    of: 'picture',
    isBasic: true,
    words: text('editor:help.pictureWords', 'photo image crop cut out remove background replace filter frame'),
    answer: text(
      'editor:help.picture',
      'Select the image. Under **Image** you replace it, remove its background or give it a filter. Double-click it to move it within its frame.',
    ),
  },
  {
    label: text('editor:effects.title', 'Effects'),
    words: text('editor:help.effectsWords', 'shadow glow blur outline light'),
    answer: text(
      'editor:help.effects',
      'Select something and press **+** beside **Effects** for a shadow, a glow or a blur.',
    ),
  },
  {
    label: text('editor:corners.title', 'Corner radius'),
    of: 'corners',
    words: text('editor:help.cornersWords', 'round rounded corner radius edges'),
    answer: text(
      'editor:help.corners',
      'Select a rectangle or an image and set how round they are under **Corner radius**.',
    ),
  },
]

const patience = 3000

/** Brings a property into view and puts the focus there. What can be set of an element comes a moment after it is chosen. */
function leadTo(name: string): void {
  const began = performance.now()
  const look = () => {
    const place = document.querySelector<HTMLElement>(`[data-property="${CSS.escape(name)}"]`)
    const control = place?.querySelector<HTMLElement>('button, input')
    if (control) pointTo(control)
    else if (performance.now() - began < patience) requestAnimationFrame(look)
  }
  requestAnimationFrame(look)
}

/** Properties as tools: they open on what is chosen, or on something on the page that has them. */
export function propertyTools(
  { design }: CanvasEditor,
  t: (key: string, english: string) => string,
  isBeginner: boolean,
): EditorTool[] {
  const { store, state } = design
  return properties
    .filter(({ isBasic }) => isBasic || !isBeginner)
    .map(({ label, words, answer, of }) => {
      const name = t(label.key, label.english)
      const fits = of ? fitsKinds(of) : () => true
      const open = () => {
        const { selectedIds, pageId } = state.get()
        const chosen = selectedIds.flatMap((id) => store.find(id) ?? [])
        if (!chosen.length || !fits(chosen)) {
          const other = store.page(pageId)?.elements.find((one) => one.visible !== false && !one.locked && fits([one]))
          if (!other)
            return showToast({
              kind: 'info',
              title: t('editor:help.nothingFits', 'There is nothing on this page yet that has it'),
            })
          design.update({ selectedIds: [other.id], enteredId: other.parentId, tool: 'select' })
        }
        openPanel('properties')
        leadTo(name)
      }
      return { name, words: t(words.key, words.english), answer: t(answer.key, answer.english), open }
    })
}
