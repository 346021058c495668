import { type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Switch } from '~/shared/ui/Switch'

const [height, widest] = [72, 168]

export type StripPage = {
  key: string
  pageName: string
  /** Its width, in heights. */
  ratio: number
  picture: ReactNode
  /** Whether it is wanted; nothing where there is no choice. */
  isWanted?: boolean
  onWant?: (isWanted: boolean) => void
  /** It is the last one that is wanted. */
  isLast?: boolean
}

type Props = { pages: StripPage[]; currentPage: number; onPageChange: (page: number) => void }

/** All pages in a row, which a wheel moves sideways. */
export function FillPageStrip({ pages, currentPage, onPageChange }: Props) {
  const { t } = useTranslation('studio')
  const strip = useRef<HTMLUListElement>(null)
  useEffect(() => {
    const { current: box } = strip
    if (!box) return undefined
    const turn = (event: WheelEvent) => {
      if (Math.abs(event.deltaY) <= Math.abs(event.deltaX) || box.scrollWidth <= box.clientWidth) return
      event.preventDefault()
      box.scrollLeft += event.deltaY
    }
    // React listens in a way that cannot keep the page from scrolling.
    box.addEventListener('wheel', turn, { passive: false })
    return () => box.removeEventListener('wheel', turn)
  }, [])
  return (
    <ul ref={strip} aria-label={t('templates.pages', 'Pages')} className="flex gap-5 overflow-x-auto px-6 py-4">
      {pages.map(({ key, pageName, ratio, picture, isWanted, onWant, isLast }, index) => {
        const name = pageName || t('templates.pageN', 'Page {{n}}', { n: index + 1 })
        const isCurrent = index === currentPage
        const size = ratio * height > widest ? { width: widest } : { height, width: ratio * height }
        return (
          <li key={key} className="flex shrink-0 flex-col items-center gap-1.5 first:ms-auto last:me-auto">
            <button
              type="button"
              aria-label={name}
              aria-current={isCurrent || undefined}
              onClick={() => onPageChange(index)}
              style={{ height: height + 8 }}
              className={classes(
                'flex items-center rounded-sm p-1 outline-offset-2',
                isCurrent ? 'ring-2 ring-primary' : 'hover:ring-1 hover:ring-input',
                isWanted === false && 'opacity-35',
              )}
            >
              <span style={size} className="block overflow-hidden rounded-xs bg-card shadow-xs">
                {picture}
              </span>
            </button>
            <span className="flex max-w-42 items-center gap-2 text-xs">
              {onWant && (
                <Switch
                  hideLabel
                  label={t('templates.wantPage', 'Include {{name}}', { name })}
                  value={isWanted !== false}
                  disabled={isLast}
                  onChange={onWant}
                />
              )}
              <span className={classes('truncate', isCurrent ? 'font-semibold' : 'text-muted-foreground')}>{name}</span>
            </span>
          </li>
        )
      })}
    </ul>
  )
}
