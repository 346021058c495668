import { useTranslation } from 'react-i18next'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { textKinds } from '~/modules/canvas/text/textKinds'
import { newText } from '~/modules/canvas/tools/newElements'

export function TextPanel() {
  const { t } = useTranslation('editor')
  const { guardedAddElement, pageBox } = useCanvasEditor()
  return (
    <div className="grid gap-2 px-4 pb-4">
      {textKinds.map(({ id, label, name, share, weight, family, look }) => (
        <button
          key={id}
          type="button"
          onClick={() => {
            const { type, ...fields } = newText(pageBox(), t(name.key, name.english), share)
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
