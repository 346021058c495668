import type { CSSProperties } from 'react'
import { useTranslation } from 'react-i18next'
import { Popover } from '~/shared/ui/Popover'
import { CommentForm } from './CommentForm'

type Props = {
  style: CSSProperties
  className: string
  asksName: boolean
  onSend: (content: string, name: string) => Promise<unknown>
  onClose: () => void
}

/** A comment that is being written, at the spot it is about. */
export function NewCommentPin({ style, className, asksName, onSend, onClose }: Props) {
  const { t } = useTranslation('sharing')
  const label = t('comments.new', 'New comment')
  return (
    <Popover
      label={label}
      isOpen
      onOpenChange={onClose}
      trigger={<button type="button" aria-label={label} style={style} className={className} />}
    >
      <CommentForm label={t('comments.write', 'Write a comment')} asksName={asksName} onSend={onSend} />
    </Popover>
  )
}
