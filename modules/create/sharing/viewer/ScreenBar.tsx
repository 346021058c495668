import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PresenterToolbarButton } from './PresenterToolbarButton'

type Props = {
  current: number
  count: number
  onShow: (index: number) => void
  /** The reactions to the screen in view. */
  children?: ReactNode
}

/** Below the screen: which one it is, and the way to the others. */
export function ScreenBar({ current, count, onShow, children }: Props) {
  const { t } = useTranslation('sharing')
  return (
    <div className="relative flex shrink-0 justify-center px-3 pb-5">
      <p className="absolute inset-x-0 bottom-0.5 text-center text-2xs text-muted-foreground">
        {t('sharedDesignViewer.sharedVia', 'Shared via Zorvex Create')}
      </p>
      <div className="on-ink flex max-w-full items-center gap-1 rounded-lg p-1 shadow-md">
        {count > 1 && (
          <>
            <PresenterToolbarButton
              icon={ChevronLeft}
              label={t('viewer.previous', 'Previous screen')}
              shortcut="←"
              tooltipSide="top"
              disabled={current === 0}
              onClick={() => onShow(current - 1)}
            />
            <output className="tnum min-w-10 text-center text-xs whitespace-nowrap text-muted-foreground">
              {t('viewer.position', '{{number}} of {{count}}', { number: current + 1, count })}
            </output>
            <PresenterToolbarButton
              icon={ChevronRight}
              label={t('viewer.next', 'Next screen')}
              shortcut="→"
              tooltipSide="top"
              disabled={current === count - 1}
              onClick={() => onShow(current + 1)}
            />
          </>
        )}
        {count > 1 && children && <span className="mx-1 h-5 w-px shrink-0 bg-border" />}
        {children}
      </div>
    </div>
  )
}
