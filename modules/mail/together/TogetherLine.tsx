/*
 * Names the other people who have the thread open, and marks the message as read along the way.
 * Presence goes by thread, the receipt by message, and the workspace members supply the names.
 * People who are answering take precedence: as soon as there is one, the line names only those.
 */
import { Eye, PenLine } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useMarkReadReceipt } from './useMarkReadReceipt'
import { useThreadPresence, type ThreadReader } from './useThreadPresence'

/** Says above the conversation who else reads the same mail, or answers it already. */
export function TogetherLine({ messageId, threadId }: { messageId: string; threadId: string }) {
  const { t, i18n } = useTranslation('comms')
  const { members } = useWorkspaceMembers()
  const { others, hasCollision } = useThreadPresence(threadId)
  // Stands before the early return, so the receipt is also written when nobody else is there.
  useMarkReadReceipt(messageId)
  if (!hasCollision) return null
  const nameOf = ({ user_id, display_name }: ThreadReader) =>
    members.find((member) => member.user_id === user_id)?.display_name || display_name
  const answering = others.filter(({ is_answering }) => is_answering)
  // One person can be present more than once, for instance in two tabs, and the Set drops the
  // repeated name. Ann twice and Ben once give a count of 2 and the plural wording.
  const all = [...new Set((answering.length > 0 ? answering : others).map(nameOf))]
  const said = { names: new Intl.ListFormat(i18n.language).format(all), count: all.length }
  const Icon = answering.length > 0 ? PenLine : Eye
  return (
    <output className="flex min-h-8 shrink-0 items-center gap-2 border-b bg-amber-soft px-4 py-1 text-sm text-amber-text md:px-6">
      <Icon size={14} className="shrink-0" aria-hidden />
      {answering.length > 0
        ? t('together.answering', {
            ...said,
            defaultValue_one: '{{names}} is writing a reply',
            defaultValue_other: '{{names}} are writing a reply',
          })
        : t('together.reading', {
            ...said,
            defaultValue_one: '{{names}} is reading this, too',
            defaultValue_other: '{{names}} are reading this, too',
          })}
    </output>
  )
}
