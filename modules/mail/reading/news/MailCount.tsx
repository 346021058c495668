/*
 * Reads the unread count of the current workspace and hands it to NewsCount with a translated
 * label, passing zero for as long as there is no answer.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { NewsCount } from '~/shared/nav/NewsCount'
import { newMailQuery } from './newMailData'

/** How much unread mail there is, on the rail. */
export function MailCount() {
  const { t } = useTranslation('comms')
  const { data: count = 0 } = useQuery(newMailQuery(useWorkspaceId()))
  return <NewsCount count={count} label={t('mail.unread', '{{count}} unread', { count })} />
}
