import { useTranslation } from 'react-i18next'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { newText } from '~/modules/canvas/tools/newElements'
import { type Text, text } from '~/packages/core/text'

const kinds: { label: Text; share: number; weight: string; family?: string; look: string }[] = [
  {
    label: text('editor:insert.heading', 'Add a heading'),
    share: 0.09,
    weight: '700',
    family: 'Funnel Display',
    look: 'heading text-xl',
  },
  {
    label: text('editor:insert.subheading', 'Add a subheading'),
    share: 0.05,
    weight: '600',
    look: 'text-lg font-semibold',
  },
  { label: text('editor:insert.body', 'Add a line of text'), share: 0.028, weight: '400', look: 'text-sm' },
]

export function TextPanel() {
  const { t } = useTranslation('editor')
  const { guardedAddElement, pageBox } = useCanvasEditor()
  const words = [
    t('insert.headingWords', 'Heading'),
    t('insert.subheadingWords', 'Subheading'),
    t('insert.bodyWords', 'Text'),
  ]
  return (
    <div className="grid gap-2 px-4 pb-4">
      {kinds.map(({ label, share, weight, family, look }, index) => (
        <button
          key={label.key}
          type="button"
          onClick={() => {
            const { type, ...fields } = newText(pageBox(), words[index] ?? '', share)
            guardedAddElement(type, { ...fields, fontWeight: weight, ...(family && { fontFamily: family }) })
          }}
          className={`flex min-h-11 items-center rounded-md border bg-card px-3 text-start hover:bg-hover ${look}`}
        >
          {t(label.key, label.english)}
        </button>
      ))}
    </div>
  )
}
