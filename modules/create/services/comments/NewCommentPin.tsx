import type { CSSProperties, ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OpenedPopover } from '~/shared/ui/OpenedPopover'
import type { CommentFormProps } from './CommentForm'

type Props = {
  style: CSSProperties
  className: string
  /** Colleagues have one in which they name each other. */
  drawForm: (form: Pick<CommentFormProps, 'label' | 'onSend'>) => ReactNode
  onSend: CommentFormProps['onSend']
  onClose: () => void
}

/** A comment that is being written, at the spot it is about. */
export function NewCommentPin({ style, className, drawForm, onSend, onClose }: Props) {
  const { t } = useTranslation('sharing')
  const label = t('comments.new', 'New comment')
  return (
    <OpenedPopover
      label={label}
      isOpen
      onOpenChange={onClose}
      trigger={<button type="button" aria-label={label} style={style} className={className} />}
    >
      {drawForm({ label: t('comments.write', 'Write a comment'), onSend })}
    </OpenedPopover>
  )
}
