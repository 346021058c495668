import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCommentAction } from '~/modules/documents/comments/useCommentAction'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'

/** Says something about the text without changing it. */
export function CommentTools() {
  const { t } = useTranslation('review')
  return (
    <RibbonGroup label={t('comments', 'Comments')}>
      <RibbonButton {...useCommentAction()} />
    </RibbonGroup>
  )
}
