import { html } from '@codemirror/lang-html'
import { EditorView } from '@codemirror/view'
import { basicSetup } from 'codemirror'
import { useEffect, useEffectEvent, useRef } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = { value: string; onChange: (value: string) => void; label: string; height?: string; className?: string }

/** Markup and its styles, as text with line numbers. */
export function CodeField({ value, onChange, label, height = '300px', className }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const view = useRef<EditorView>(undefined)
  const tell = useEffectEvent((text: string) => onChange(text))
  const first = useEffectEvent(() => value)
  useEffect(() => {
    if (!place.current) return undefined
    const made = new EditorView({
      parent: place.current,
      doc: first(),
      extensions: [
        basicSetup,
        html(),
        EditorView.lineWrapping,
        EditorView.contentAttributes.of({ 'aria-label': label }),
        EditorView.theme({
          '&': { height, fontSize: '12px', backgroundColor: 'hsl(var(--card))', color: 'hsl(var(--foreground))' },
          '.cm-scroller': { overflow: 'auto', fontFamily: 'ui-monospace, monospace' },
          '.cm-gutters': {
            backgroundColor: 'hsl(var(--muted))',
            color: 'hsl(var(--muted-foreground))',
            border: 'none',
          },
          '.cm-activeLine, .cm-activeLineGutter': { backgroundColor: 'hsl(var(--muted) / 0.5)' },
          '.cm-content': { caretColor: 'hsl(var(--foreground))' },
        }),
        EditorView.updateListener.of((update) => {
          if (update.docChanged) tell(update.state.doc.toString())
        }),
      ],
    })
    view.current = made
    return () => made.destroy()
  }, [height, label])
  useEffect(() => {
    const made = view.current
    if (made && made.state.doc.toString() !== value)
      made.dispatch({ changes: { from: 0, to: made.state.doc.length, insert: value } })
  }, [value])
  return <div ref={place} className={classes('overflow-hidden rounded-md border', className)} />
}
