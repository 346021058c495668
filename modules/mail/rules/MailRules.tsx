/*
 * Lists the mail rules and opens one dialog for both making and changing them. The list holds
 * which rule is being edited and hands the dialog its starting values; each row writes its rule
 * out in words and offers the switch, the edit, the run over stored mail and the deletion to those
 * who may change it. Rows and list take the mailboxes from the same query, so they share its
 * cached result.
 */
import { arrow } from '~/packages/core/languages/arrow'
import { useQuery } from '@tanstack/react-query'
import { Filter, Pencil, Play, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { describeRuleConditions, emptyRuleForm, formOf, type MailRule } from './mailRules'
import { RuleDialog } from './RuleDialog'
import { useMailRules } from './useMailRules'
import { useRuleWords } from './useRuleWords'

/** The rules that sort mail, in the order in which they run. */
export function MailRules() {
  const { t } = useTranslation('comms')
  const { data: mailboxes = [] } = useQuery(ownMailboxesQuery(useWorkspaceId()))
  const { rules } = useMailRules()
  // Undefined means that the dialog is closed, 'new' that it begins an empty rule, and a rule that
  // this one is changed. The dialog is mounted only while this is set, so it takes its starting
  // values afresh each time it opens.
  const [edited, setEdited] = useState<MailRule | 'new'>()
  // A new rule begins with the first mailbox the user may write for, and the button for new rules
  // depends on there being one.
  const first = mailboxes.find(({ may_write }) => may_write)?.id ?? ''
  return (
    <section aria-label={t('mail.rules.title', 'Rules')} className="mt-8 border-t pt-8">
      <div className="mb-4 flex items-center justify-between gap-4">
        <h2 className="heading text-lg">{t('mail.rules.title', 'Rules')}</h2>
        {first && (
          <Button icon={Plus} onClick={() => setEdited('new')}>
            {t('mail.rules.new', 'New rule')}
          </Button>
        )}
      </div>
      <QueryView
        query={rules}
        size="panel"
        errorTitle={t('mail.rules.failed', 'Your rules could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Filter}
            title={t('mail.rules.none', 'No rules yet')}
            text={t('mail.rules.noneText', 'A rule moves, labels or marks email as soon as it arrives.')}
          />
        }
      >
        {(all) => (
          <ol className="rounded-lg border bg-card">
            {all.map((rule) => (
              <RuleRow key={rule.id} rule={rule} onEdit={() => setEdited(rule)} />
            ))}
          </ol>
        )}
      </QueryView>
      {edited && (
        <RuleDialog
          id={edited === 'new' ? undefined : edited.id}
          start={edited === 'new' ? { ...emptyRuleForm, mailbox_id: first } : formOf(edited)}
          onClose={() => setEdited(undefined)}
        />
      )}
    </section>
  )
}

/**
 * One rule in words, with its controls. The wording falls back step by step where a name, a folder
 * or a mailbox is not known, so the row can be shown before its queries have answered.
 */
function RuleRow({ rule, onEdit }: { rule: MailRule; onEdit: () => void }) {
  const { t } = useTranslation('comms')
  const { isAdmin } = useCurrentWorkspace()
  const { data: mailboxes = [] } = useQuery(ownMailboxesQuery(useWorkspaceId()))
  // Folders are needed only to name the target of a move, so the query rests for other actions and
  // for rules without a mailbox. The fallback id only satisfies the type, as the query is off in
  // that case.
  const { data: folders } = useQuery({
    ...mailFoldersQuery(rule.mailbox_id ?? ''),
    enabled: rule.mailbox_id !== null && rule.action === 'move_to_folder',
  })
  const { apply, enable, remove } = useMailRules()
  const { actionNames } = useRuleWords()
  const mailbox = mailboxes.find(({ id }) => id === rule.mailbox_id)
  // A rule for all mailboxes is left to admins, any other to those who may write for its mailbox.
  // While the mailboxes load, or if this one is not among them, the result is undefined and the
  // controls stay hidden.
  const canEdit = rule.mailbox_id === null ? isAdmin : mailbox?.may_write
  const folder = folders?.find(({ id }) => id === rule.action_folder_id)
  // Says what the rule does. Labels and moves need a name filled in; the other actions have a
  // fixed name, looked up by their value.
  const does = () => {
    if (rule.action === 'label') return t('mail.rules.labels', 'Label “{{name}}”', { name: rule.action_label ?? '' })
    if (rule.action !== 'move_to_folder') return actionNames.find(({ value }) => value === rule.action)?.label ?? ''
    if (folder) return t('mail.rules.moves', 'Move to {{folder}}', { folder: folder.name })
    // An id without a folder may just mean that the folders are still loading, so nothing is said.
    // Only a rule that has lost its folder id asks for another one.
    return rule.action_folder_id ? '' : t('mail.rules.folderGone', 'Its folder is gone: choose another one')
  }
  const conditions = describeRuleConditions(rule, t)
  // The switch and the menu need a name to be told apart, so a rule without one goes by its
  // conditions.
  const name = rule.name ?? conditions
  // A named rule has its name as the heading, and below it the conditions, the action and the
  // mailbox. Without a name the action moves up to the heading and is left out below, so it is not
  // said twice. The filter drops empty parts, so no arrow stands beside a gap.
  return (
    <li className="flex min-h-14 items-center gap-3 border-b py-2 ps-4 pe-2 last:border-0">
      <div className="min-w-0 flex-1 text-sm">
        <p className="font-medium wrap-anywhere">{rule.name ?? does()}</p>
        <p className="text-xs wrap-anywhere text-muted-foreground">
          {[
            conditions,
            rule.name && does(),
            mailbox?.email_address ?? t('mail.rules.all', 'every mailbox of the company'),
          ]
            .filter(Boolean)
            .join(` ${arrow()} `)}
        </p>
      </div>
      {canEdit && (
        <>
          <Switch
            label={t('mail.rules.on', '{{name}} is on', { name })}
            hideLabel
            value={rule.enabled}
            onChange={(enabled) => enable.mutate({ id: rule.id, enabled })}
          />
          <MoreMenu
            name={name}
            size="sm"
            loading={apply.isPending || remove.isPending}
            entries={[
              { label: t('mail.rules.change', 'Change rule'), icon: Pencil, onSelect: onEdit },
              {
                label: t('mail.rules.apply', 'Apply to stored email'),
                icon: Play,
                // This goes by the id alone, so it runs the rule as it is stored.
                onSelect: () => apply.mutate(rule.id),
              },
              'line',
              {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => remove.mutate(rule.id),
              },
            ]}
          />
        </>
      )}
    </li>
  )
}
