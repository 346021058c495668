import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { RuleAction } from './mailRules'

/** What the actions and kinds of mail are called. */
export function useRuleWords() {
  const { t } = useTranslation('comms')
  const actionNames: { value: RuleAction; label: string }[] = [
    { value: 'move_to_folder', label: t('mail.rules.move', 'Move to a folder') },
    { value: 'archive', label: t('archiveAction', 'Archive') },
    { value: 'label', label: t('mail.rules.label', 'Give it a label') },
    { value: 'mark_read', label: t('mail.rules.markRead', 'Mark as read') },
    { value: 'mark_spam', label: t('markSpam', 'Mark as spam') },
  ]
  const categoryNames = [
    { value: 'newsletter', label: t('mail.rules.newsletters', 'Newsletters') },
    { value: 'notification', label: t('mail.rules.notifications', 'Automatic notifications') },
  ]
  return { actionNames, categoryNames }
}
