import { TextSelection } from '@tiptap/pm/state'
import { useQuery } from '@tanstack/react-query'
import { Check, WrapText } from 'lucide-react'
import { useLayoutEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type EquationAttributes, equationAt } from '~/modules/documents/schema/equations/equationNode'
import { equationProblem } from '~/shared/writing/document/equations'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { PopoverAt } from '~/shared/ui/PopoverAt'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { useDocumentEditor } from './DocumentEditorContext'

/** Where the chosen equation is written. It is drawn in the text with each letter. */
export function EquationField() {
  const { editor } = useDocumentEditor()
  const { isOpen } = editor.storage.equation
  const isAsked = useObservable(isOpen)
  useTextPart(editor, equationAt)
  // As it is now: what is typed next belongs into the field already.
  const equation = equationAt(editor.state)
  return isAsked && equation ? <OpenEquation equation={equation} onDone={() => isOpen.set(false)} /> : null
}

function OpenEquation({ equation, onDone }: { equation: EquationAttributes; onDone: () => void }) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const [place, setPlace] = useState<DOMRect>()
  const { latex, display } = equation
  const [typed, setTyped] = useState(latex)
  const { data: problem } = useQuery({
    queryKey: ['equation', latex],
    queryFn: async () => (await equationProblem(latex)) ?? '',
    networkMode: 'always',
    placeholderData: (before) => before,
  })
  useLayoutEffect(() => {
    const follow = () => {
      const drawn = editor.view.nodeDOM(editor.state.selection.from)
      if (drawn instanceof Element) setPlace(drawn.getBoundingClientRect())
    }
    follow()
    document.addEventListener('scroll', follow, { capture: true, passive: true })
    return () => document.removeEventListener('scroll', follow, { capture: true })
  }, [editor, equation, problem])

  const change = (changes: Partial<EquationAttributes>) => {
    const { tr, selection } = editor.state
    for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(selection.from, name, value)
    editor.view.dispatch(tr)
  }
  /** Goes on writing behind it. Without anything in it, it goes. */
  const leave = (isBack: boolean) => {
    const { tr, selection } = editor.state
    if (equationAt(editor.state)) {
      if (typed.trim()) tr.setSelection(TextSelection.create(tr.doc, selection.to))
      else tr.deleteSelection()
      editor.view.dispatch(tr)
    }
    if (isBack) editor.view.focus()
    onDone()
  }
  if (!place) return null
  return (
    <PopoverAt place={place}>
      <div className="grid w-80 max-w-full gap-1">
        <div className="flex items-center gap-1">
          <div className="min-w-0 flex-1">
            <Input
              size="sm"
              dir="ltr"
              autoFocus
              spellCheck={false}
              autoCapitalize="off"
              aria-label={t('equation.source', 'Equation in LaTeX')}
              placeholder="\frac{a}{b} = c^2"
              value={typed}
              onChange={(next) => {
                setTyped(next)
                change({ latex: next })
              }}
              onBlur={() => leave(false)}
              onKeyDown={(event) => {
                if (event.key !== 'Enter' && event.key !== 'Escape') return
                event.preventDefault()
                event.stopPropagation()
                leave(true)
              }}
            />
          </div>
          <IconButton
            size="sm"
            icon={WrapText}
            label={t('equation.ownLine', 'On a line of its own')}
            aria-pressed={display === 'block'}
            onClick={() => change({ display: display === 'block' ? 'inline' : 'block' })}
            {...keepFocus}
          />
          <IconButton
            size="sm"
            icon={Check}
            label={t('equation.done', 'Done')}
            onClick={() => leave(true)}
            {...keepFocus}
          />
        </div>
        {latex.trim() && problem && (
          <output lang="en" className="block px-1 pb-1 text-xs text-red-text">
            {problem}
          </output>
        )}
      </div>
    </PopoverAt>
  )
}
