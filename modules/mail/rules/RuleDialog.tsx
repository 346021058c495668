/*
 * Edits one mail rule in a form and saves it, as a new rule or over an existing one. The form
 * values are turned into a rule on each render, and that one rule serves for the preview count,
 * for the warning about missing conditions and for saving. Saving runs in a fixed order: check the
 * form, make the folder if a new one is wanted, store the rule, then apply it to stored mail if
 * asked.
 */
import { useQuery } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { ownMailboxesQuery, writingMailboxes } from '~/shared/signatures/signaturesData'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useSettled } from '~/shared/ui/useSettled'
import { AgeField } from './AgeField'
import { hasConditions, ruleOf, type RuleForm } from './mailRules'
import { rulePreviewQuery, type WantedRule } from './mailRulesData'
import { useMailRules } from './useMailRules'
import { useRuleWords } from './useRuleWords'

type Props = {
  /** The rule that is changed; without one it becomes a new one. */
  id?: string
  /**
   * The values the form begins with. A new rule may come partly filled in, so these do not tell
   * whether a rule exists; only the id does.
   */
  start: RuleForm
  onClose: () => void
}

/**
 * The choice in the mailbox list that stands for all mailboxes instead of one. It is no mailbox
 * id, so no folders are asked for while it is chosen.
 */
const everywhere = ''
/**
 * Stands in the folder list for a folder that does not exist yet. It must not reach the stored
 * rule, so it is swapped for a real id before the rule is built.
 */
const newFolder = 'new'

/** Says which mail a rule is for and what becomes of it, and how much of the stored mail it fits. */
export function RuleDialog({ id, start, onClose }: Props) {
  const { t } = useTranslation('comms')
  const { isAdmin } = useCurrentWorkspace()
  const workspaceId = useWorkspaceId()
  const { actionNames, categoryNames } = useRuleWords()
  // Only mailboxes the user may write for are offered; the select narrows the shared query result
  // for this dialog alone.
  const { data: mailboxes = [] } = useQuery({ ...ownMailboxesQuery(workspaceId), select: writingMailboxes })
  // The id of a new rule is made once when the dialog opens, so a second try after a failure saves
  // under the same id instead of adding another rule.
  const [newId] = useState(() => crypto.randomUUID())
  const [appliesNow, setAppliesNow] = useState(false)
  const { save, apply, addFolder } = useMailRules()
  // The name of a new folder lives only in this form, beside the values of the rule. Each check
  // gives a message or a false value, and names of blanks alone count as missing.
  const form = useForm({ ...start, new_folder: '' }, (values) => ({
    action_folder_id:
      values.action === 'move_to_folder' && !values.action_folder_id && t('mail.rules.noFolder', 'Choose a folder'),
    new_folder:
      values.action_folder_id === newFolder &&
      !values.new_folder.trim() &&
      t('mail.rules.nameFolder', 'Name the folder'),
    action_label: values.action === 'label' && !values.action_label.trim() && t('mail.rules.noLabel', 'Name a label'),
  }))
  const { values, field, change } = form
  const { data: folders = [] } = useQuery({
    ...mailFoldersQuery(values.mailbox_id),
    enabled: values.mailbox_id !== everywhere,
  })
  // It is made with the rule.
  const [folderId] = useState(() => crypto.randomUUID())
  // The choice of a new folder counts only while the action is a move; it decides about the name
  // field, the id in the rule and the extra step on saving.
  const isNewFolder = values.action === 'move_to_folder' && values.action_folder_id === newFolder
  // The rule already carries the id that the folder will get, so it can be previewed and saved
  // without waiting for an answer that holds the id.
  const rule = ruleOf(isNewFolder ? { ...values, action_folder_id: folderId } : values)
  // The rule is a new object on each render, but its JSON text stays equal while nothing changes.
  // So the text is what has to settle, and the preview is not asked for anew with each key typed.
  const settled: WantedRule = JSON.parse(useSettled(JSON.stringify(rule), 400))
  const { data: count } = useQuery(rulePreviewQuery(workspaceId, settled))
  // Folders belong to one mailbox, so a rule for all of them cannot move mail into one. Choosing
  // all mailboxes therefore also turns a move into archiving.
  const actions = actionNames.filter(({ value }) => values.mailbox_id !== everywhere || value !== 'move_to_folder')
  const submit = async () => {
    if (!form.check()) return
    const ruleId = id ?? newId
    // The folder has to exist before a rule points to it. If making it fails, the error ends the
    // submit here and no rule is saved.
    if (isNewFolder)
      await addFolder.mutateAsync({ id: folderId, mailboxId: values.mailbox_id, name: values.new_folder.trim() })
    // For a change this is the id that was passed in, for a new rule the one made on opening.
    await save.mutateAsync({ id: ruleId, rule })
    // Applying goes by id and so needs the stored rule, which is why it comes after the save. It
    // is not awaited: the dialog closes while it still runs.
    if (appliesNow) apply.mutate(ruleId)
    onClose()
  }
  return (
    <Dialog
      title={id ? t('mail.rules.change', 'Change rule') : t('mail.rules.new', 'New rule')}
      onClose={onClose}
      action={{
        label: id ? t('common:save', 'Save') : t('mail.rules.create', 'Create rule'),
        loading: save.isPending || addFolder.isPending,
        // A failed step rejects before onClose is reached, so the dialog stays open with what was
        // entered. The catch only keeps the rejection from going unhandled.
        onClick: () => void submit().catch(() => undefined),
      }}
    >
      <div className="grid gap-4">
        <Select
          {...field('mailbox_id')}
          label={t('mail.rules.mailbox', 'Email to')}
          options={[
            ...mailboxes.map((one) => ({ value: one.id, label: one.email_address })),
            ...(isAdmin
              ? [{ value: everywhere, label: t('mail.rules.everywhere', 'Every mailbox of the company') }]
              : []),
          ]}
          onChange={(mailbox_id) =>
            change({
              mailbox_id,
              action_folder_id: '',
              ...(mailbox_id === everywhere && values.action === 'move_to_folder' && { action: 'archive' as const }),
            })
          }
        />
        <fieldset className="grid gap-4 sm:grid-cols-2">
          <TextField {...field('match_from_address')} type="email" label={t('mail.rules.from', 'From the address')} />
          <TextField {...field('match_from_domain')} label={t('mail.rules.domain', 'From anybody at the domain')} />
          <TextField
            {...field('match_subject_contains')}
            label={t('mail.rules.subject', 'With these words in the subject')}
          />
          <Select
            {...field('match_category')}
            label={t('mail.rules.category', 'Kind')}
            options={[{ value: '', label: t('mail.rules.anyKind', 'Any email') }, ...categoryNames]}
          />
          <AgeField {...field('match_older_than_minutes')} label={t('mail.rules.age', 'Once it is older than')} />
          <Select
            {...field('match_is_read')}
            label={t('mail.rules.state', 'Read or not')}
            options={[
              { value: 'any', label: t('mail.rules.either', 'Either') },
              { value: 'read', label: t('mail.rules.onlyRead', 'Only what was read') },
              { value: 'unread', label: t('mail.rules.onlyUnread', 'Only what is unread') },
            ]}
          />
        </fieldset>
        <div className="grid gap-4 border-t pt-4 sm:grid-cols-2">
          <Select {...field('action')} label={t('mail.rules.action', 'What happens')} options={actions} />
          {values.action === 'move_to_folder' && (
            <Select
              {...field('action_folder_id')}
              label={t('mail.rules.folder', 'Folder')}
              placeholder={t('mail.rules.chooseFolder', 'Choose a folder')}
              options={[
                ...folders.filter(({ kind }) => kind === 'folder').map((one) => ({ value: one.id, label: one.name })),
                { value: newFolder, label: t('newFolder', 'New Folder') },
              ]}
            />
          )}
          {isNewFolder && (
            <TextField {...field('new_folder')} label={t('mail.rules.folderName', 'Name of the folder')} />
          )}
          {values.action === 'label' && <TextField {...field('action_label')} label={t('label', 'Label')} />}
        </div>
        <TextField
          {...field('name')}
          label={t('mail.rules.name', 'Name')}
          help={t('mail.rules.nameHelp', 'For the list of rules, if you want one')}
        />
        {!hasConditions({ ...rule, match_similar_min_ratio: null, match_similar_subject: null }) && (
          <p
            role="alert"
            className="flex items-center gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text"
          >
            <TriangleAlert size={16} className="shrink-0" aria-hidden />
            {t('mail.rules.fitsAll', 'This rule has no condition, so it applies to every email.')}
          </p>
        )}
        {count !== undefined && (
          <Checkbox
            label={t('mail.rules.applyNow', {
              count,
              defaultValue_one: 'Apply it to 1 stored message, too',
              defaultValue_other: 'Apply it to {{count}} stored messages, too',
            })}
            value={appliesNow && count > 0}
            disabled={count === 0}
            onChange={setAppliesNow}
          />
        )}
      </div>
    </Dialog>
  )
}
