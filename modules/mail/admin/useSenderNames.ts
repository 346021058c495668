/*
 * Pairs each value of `AllowedSenders` with its translated label, from the widest circle to the
 * narrowest, ready for a field that offers them as choices.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'

export type AllowedSenders = 'anyone' | 'workspace' | 'members'

/** Who may write to a group, in words. */
export function useSenderNames(): { value: AllowedSenders; label: string }[] {
  const { t } = useTranslation('mailAdmin')
  return [
    { value: 'anyone', label: t('groups.anyone', 'Everyone') },
    { value: 'workspace', label: t('groups.colleagues', 'Only colleagues') },
    { value: 'members', label: t('groups.members', 'Only people in the group') },
  ]
}
