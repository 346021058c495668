import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { type PhotoToolId, toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'

const selecting: PhotoToolId[] = [
  ...(['marquee-rect', 'marquee-ellipse', 'lasso', 'polygon-lasso'] as const),
  ...(['magic-wand', 'quick-select', 'selection-brush'] as const),
]
const painting: PhotoToolId[] = [
  ...(['brush', 'eraser', 'healing', 'clone-stamp', 'dodge', 'burn'] as const),
  ...(['effects-brush', 'gradient', 'pattern', 'pen'] as const),
]

function PhoneToolChoice({ ids }: { ids: PhotoToolId[] }) {
  const { t } = useTranslation('photos')
  const { tool } = usePhotoEditor()
  const current = useObservable(tool)
  const tools = toolSlots.flatMap(toolsOf).filter(({ id }) => ids.some((one) => one === id))
  return (
    <div className="grid grid-cols-3 gap-2 overflow-y-auto px-4 pb-4">
      {tools.map(({ id, label, icon: Icon }) => (
        <button
          key={id}
          type="button"
          aria-pressed={current === id}
          onClick={() => tool.set(current === id ? 'move' : (id as PhotoToolId))}
          className={classes(
            'flex h-16 flex-col items-center justify-center gap-1 rounded-md border px-1 text-center text-xs',
            current === id ? 'border-primary bg-primary-soft text-primary-text' : 'bg-card',
          )}
        >
          <Icon size={20} aria-hidden />
          {t(label.key, label.english)}
        </button>
      ))}
    </div>
  )
}

export const PhoneSelecting = () => <PhoneToolChoice ids={selecting} />
export const PhonePainting = () => <PhoneToolChoice ids={painting} />
