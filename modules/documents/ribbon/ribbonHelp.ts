import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { EditorHelp, EditorTool } from '~/shared/editor/help/editorHelp'
import { pointTo, toolsInView } from '~/shared/editor/help/toolsInView'

const insert = text('editor:ribbon.tab.insert', 'Insert')
const references = text('editor:ribbon.tab.references', 'References')
const review = text('editor:ribbon.tab.review', 'Review')

type HiddenTool = { tab: Text; label: Text; alsoCalled?: Text }

/** What people look for that stands in another tab than the one in which most is written. */
const hiddenTools: HiddenTool[] = [
  {
    tab: insert,
    label: text('editor:panels.images', 'Images'),
    alsoCalled: text('editor:ribbon.tab.picture', 'Image'),
  },
  { tab: insert, label: text('editor:panels.videos', 'Videos') },
  { tab: insert, label: text('editor:ribbon.table', 'Table') },
  { tab: insert, label: text('editor:ribbon.columns', 'Columns') },
  { tab: insert, label: text('editor:ribbon.pageBreak', 'Page Break') },
  { tab: insert, label: text('editor:ribbon.chart', 'Chart') },
  { tab: insert, label: text('editor:ribbon.draw', 'Draw') },
  { tab: insert, label: text('editor:ribbon.link', 'Link') },
  { tab: insert, label: text('editor:ribbon.textBox', 'Text box') },
  { tab: insert, label: text('editor:ribbon.equation', 'Equation') },
  { tab: insert, label: text('editor:margins.header', 'Header') },
  { tab: insert, label: text('editor:margins.footer', 'Footer') },
  { tab: references, label: text('editor:contents.title', 'Contents') },
  { tab: references, label: text('editor:ribbon.footnote', 'Footnote') },
  { tab: references, label: text('editor:ribbon.endnote', 'Endnote') },
  { tab: references, label: text('editor:ribbon.bibliography', 'Bibliography') },
  { tab: review, label: text('editor:ribbon.insertCaption', 'Insert Caption') },
]

const wordsOf = ({ key, english }: Text) => translations.t(key, english)

const findControl = (selector: string, name: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].find(
    (control) => (control.ariaLabel ?? control.textContent).trim() === name,
  )

function toolOf({ tab, label, alsoCalled }: HiddenTool): EditorTool {
  const name = wordsOf(label)
  const open = () => {
    findControl('[role=tab]', wordsOf(tab))?.click()
    requestAnimationFrame(() => {
      // On a narrow screen it stands in the menu of its group.
      const control = findControl('[role=tabpanel] button', name)
      if (control) pointTo(control)
    })
  }
  return { name, words: alsoCalled && wordsOf(alsoCalled), open }
}

/** Finds the tools of a document in all tabs of its ribbon. */
export const ribbonHelp: EditorHelp = {
  tools() {
    const seen = toolsInView()
    const names = new Set(seen.map(({ name }) => name))
    return [...seen, ...hiddenTools.map(toolOf).filter(({ name }) => !names.has(name))]
  },
}
