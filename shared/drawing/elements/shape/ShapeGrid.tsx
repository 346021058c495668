import { useTranslation } from '~/packages/core/languages/useTranslation'
import { plainShapes } from './shapeNames'
import { shapePath } from './shapePaths'
import { classes } from '~/shared/ui/classes'

type Props = {
  onChoose: (shape: string, name: string) => void
  /** Where one of them is in use. */
  chosen?: string
  /** In pixels. */
  size?: number
  disabled?: boolean
}

/** The plain shapes, to choose one. */
export function ShapeGrid({ onChoose, chosen, size = 32, disabled }: Props) {
  const { t } = useTranslation('editor')
  return plainShapes.map(([shape, label]) => {
    const name = t(label.key, label.english)
    return (
      <button
        key={shape}
        type="button"
        title={name}
        aria-label={name}
        aria-pressed={chosen === undefined ? undefined : chosen === shape}
        disabled={disabled}
        onClick={() => onChoose(shape, name)}
        className={classes(
          'flex aspect-square items-center justify-center rounded-md hover:bg-hover hover:text-foreground disabled:opacity-50',
          chosen === shape ? 'bg-primary/15 text-primary' : 'text-foreground/80',
        )}
      >
        <svg viewBox={`0 0 ${size} ${size}`} width={size} height={size} fill="currentColor" aria-hidden="true">
          <path d={shapePath(shape, size, size)} />
        </svg>
      </button>
    )
  })
}
