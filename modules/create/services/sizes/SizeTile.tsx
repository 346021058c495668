import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { toPx } from '~/packages/core/documents/measurementUnit'
import { classes } from '~/shared/ui/classes'
import { type PageSize, writeSize } from './pageSize'

type Props = { size: PageSize; name: string; isChosen: boolean; onChoose: () => void; children?: ReactNode }

/** The longer side of the small page, in pixels. */
const longest = 28

/** A size with a small page in its proportions. */
export function SizeTile({ size, name, isChosen, onChoose, children }: Props) {
  const { i18n } = useTranslation()
  const [width, height] = [toPx(size.width, size.unit), toPx(size.height, size.unit)]
  const scale = longest / Math.max(width, height)
  return (
    <li className="group relative">
      <button
        type="button"
        aria-pressed={isChosen}
        aria-label={`${name}, ${writeSize(size, i18n.language)}`}
        onClick={onChoose}
        className={classes(
          'flex h-14 w-full items-center gap-2.5 rounded-md border px-2.5 text-start transition-colors duration-fast',
          isChosen ? 'border-primary bg-primary-soft' : 'hover:bg-hover',
        )}
      >
        <span aria-hidden className="flex size-7 shrink-0 items-center justify-center">
          <span
            style={{ width: Math.max(4, width * scale), height: Math.max(4, height * scale) }}
            className={classes(
              'flex items-center justify-center rounded-xs border',
              isChosen ? 'border-primary bg-primary text-primary-foreground' : 'border-input bg-card',
            )}
          >
            {isChosen && <Check size={12} strokeWidth={3} />}
          </span>
        </span>
        <span className={classes('min-w-0 flex-1', !!children && 'group-focus-within:pe-6 group-hover:pe-6')}>
          <span className="block truncate text-sm font-medium">{name}</span>
          <span className="block truncate text-xs text-muted-foreground tnum">{writeSize(size, i18n.language)}</span>
        </span>
      </button>
      {children}
    </li>
  )
}
