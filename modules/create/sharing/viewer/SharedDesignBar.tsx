import { Download, Maximize, MessageCircle, MessageCirclePlus } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SharedBar } from '~/shared/sharing/SharedBar'
import { PresenterToolbarButton } from './PresenterToolbarButton'
import type { SharedDesign } from '~/shared/sharing/openShare'

type Props = {
  design: SharedDesign
  commentCount: number
  isListOpen: boolean
  onToggleList: () => void
  isPlacing: boolean
  /** Absent where visitors may only look. */
  onTogglePlacing?: () => void
  /** Absent where nothing may be taken along. */
  onDownload?: () => void
  isDownloading: boolean
  /** Absent where nothing can fill the display. */
  onPresent?: () => void
  /** Who else is here, and the sign-off. */
  people?: ReactNode
  children?: ReactNode
}

export function SharedDesignBar(props: Props) {
  const { design, commentCount, isListOpen, onToggleList, isPlacing, onTogglePlacing } = props
  const { onDownload, isDownloading, onPresent, people, children } = props
  const { t } = useTranslation('sharing')
  return (
    <SharedBar design={design}>
      {people}
      {onTogglePlacing && (
        <PresenterToolbarButton
          icon={MessageCirclePlus}
          label={t('comments.pin', 'Pin a comment')}
          shortcut="C"
          isActive={isPlacing}
          onClick={onTogglePlacing}
        />
      )}
      <span className="relative">
        <PresenterToolbarButton
          icon={MessageCircle}
          label={t('comments.title', 'Comments')}
          isActive={isListOpen}
          onClick={onToggleList}
        />
        {commentCount > 0 && (
          <span className="tnum pointer-events-none absolute -end-0.5 top-0 min-w-4 rounded-full bg-primary px-1 text-center text-2xs font-medium text-primary-foreground">
            {commentCount}
          </span>
        )}
      </span>
      {onDownload && (
        <PresenterToolbarButton
          icon={Download}
          label={t('viewer.download', 'Download this screen')}
          loading={isDownloading}
          onClick={onDownload}
        />
      )}
      {onPresent && (
        <span className="hidden md:block">
          <PresenterToolbarButton
            icon={Maximize}
            label={t('viewer.present', 'Present')}
            shortcut="F"
            onClick={onPresent}
          />
        </span>
      )}
      {children && <div className="ms-2">{children}</div>}
    </SharedBar>
  )
}
