import { emptyRuleForm } from './mailRules'
import { RuleDialog } from './RuleDialog'

type Props = {
  mailboxId: string
  /** Whose mail it is for. */
  from?: string
  /** Where such mail goes, if that is known by now. */
  folderId?: string
  /** For what can be cleared in one go: its kind and its age. */
  cleared?: { category: string | null; minutes: number }
  onClose: () => void
}

/** Begins a rule with what the mail in view offers. */
export const NewRule = ({ mailboxId, from = '', folderId = '', cleared, onClose }: Props) => (
  <RuleDialog
    start={{
      ...emptyRuleForm,
      mailbox_id: mailboxId,
      match_from_address: from,
      action_folder_id: folderId,
      ...(cleared && {
        match_category: cleared.category ?? '',
        match_older_than_minutes: cleared.minutes,
        action: 'archive' as const,
      }),
    }}
    onClose={onClose}
  />
)
