import type { ComponentType, CSSProperties } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OpenedPopover } from '~/shared/ui/OpenedPopover'
import { CommentForm, type CommentFormProps } from './CommentForm'

type Props = {
  style: CSSProperties
  className: string
  asksName: boolean
  /** Colleagues have one in which they name each other. */
  Form?: ComponentType<CommentFormProps>
  onSend: CommentFormProps['onSend']
  onClose: () => void
}

/** A comment that is being written, at the spot it is about. */
export function NewCommentPin({ style, className, asksName, Form = CommentForm, onSend, onClose }: Props) {
  const { t } = useTranslation('sharing')
  const label = t('comments.new', 'New comment')
  return (
    <OpenedPopover
      label={label}
      isOpen
      onOpenChange={onClose}
      trigger={<button type="button" aria-label={label} style={style} className={className} />}
    >
      <Form label={t('comments.write', 'Write a comment')} asksName={asksName} onSend={onSend} />
    </OpenedPopover>
  )
}
