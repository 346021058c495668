/*
 * Lists the rules for filing bank lines and lets those with the right to edit add, change, switch,
 * delete and run them. The screen loads the rules and the accounts, and holds which rule is open
 * in the dialog. The table receives the rules with a way to look up the account's name, and makes
 * its own changes for switching and deleting. After a change the cached rules are marked as stale,
 * so what is shown comes from a new load and not from a local copy.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Play, Plus, Trash2, Workflow } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { accountName } from '~/packages/core/reports/accounts'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { RowButton } from '~/shared/ui/RowButton'
import { Switch } from '~/shared/ui/Switch'
import { ReconcileTabs } from './ReconcileTabs'
import { TillRules } from './TillRules'
import { deleteRule, rulesQuery, updateRule, type StoredRule } from './reconcileData'
import { RuleDialog } from './RuleDialog'
import { useRuleWords } from './ruleWords'
import { useReconciliation } from './useReconciliation'

/** By which rules lines of the bank are filed. The first one that fits counts. */
export function RulesScreen() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const rules = useQuery(rulesQuery(workspaceId))
  const { data: accounts = [] } = useQuery(accountsQuery(workspaceId))
  // Without this right the page can only be read: running, adding and the menus are gone, the
  // names are plain text and the switches are disabled.
  const { canEdit } = useBankRights()
  const { autoMatch, isMatching } = useReconciliation()
  // Holds the rule being edited, 'new' for one to be created, or undefined while the dialog is
  // closed. Closing unmounts the dialog, so the next opening starts from fresh values and not from
  // what was typed before.
  const [edited, setEdited] = useState<StoredRule | 'new'>()
  // Gives undefined when the rule has no account or its id is not in the list. The table turns
  // that into words of its own.
  const targetOf = ({ target_account_id }: StoredRule) => {
    const account = accounts.find(({ id }) => id === target_account_id)
    return account && accountName(account)
  }
  // Used twice, in the header and in the empty state. Without the right to edit it is false, which
  // React draws as nothing.
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('rules.new', 'New Rule')} onClick={() => setEdited('new')} />
  )
  return (
    <Page
      title={t('reconcile.title', 'Reconcile')}
      ground="sheet"
      scrolls={false}
      path={
        <Link
          to="/finance/bank"
          className="touch-target relative text-sm text-muted-foreground hover:text-foreground max-sm:hidden"
        >
          {t('nav:bank', 'Bank')} /
        </Link>
      }
      actions={
        <>
          {canEdit && (
            <Button icon={Play} loading={isMatching} onClick={() => autoMatch().catch(() => undefined)}>
              {t('rules.run', 'Run rules')}
            </Button>
          )}
          {add}
        </>
      }
    >
      <ReconcileTabs value="rules" />
      {canEdit && <TillRules />}
      <LedgerView
        query={rules}
        errorTitle={t('rules.failed', 'The rules could not be loaded')}
        empty={
          <EmptyState
            icon={Workflow}
            title={t('rules.empty', 'No rules yet')}
            text={t(
              'rules.use',
              'File what comes back every month, such as card fees, under its account automatically',
            )}
            actions={add}
          />
        }
      >
        {(rows) => <RuleTable rules={rows} targetOf={targetOf} canEdit={canEdit} onEdit={setEdited} />}
      </LedgerView>
      {edited && <RuleDialog rule={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </Page>
  )
}

/**
 * The table never opens the dialog itself; onEdit hands the rule to the screen, which does.
 */
type TableProps = {
  rules: StoredRule[]
  targetOf: (rule: StoredRule) => string | undefined
  canEdit: boolean
  onEdit: (rule: StoredRule) => void
}

/** The rules in the order in which they are tried: what each looks for, and where it files that. */
function RuleTable({ rules, targetOf, canEdit, onEdit }: TableProps) {
  const { t } = useTranslation('bank')
  const queryClient = useQueryClient()
  const { writeConditions } = useRuleWords()
  // The promise is returned on purpose: a mutation stays pending until its onSuccess has finished,
  // here until the rules have been fetched again. Keys match by their beginning, so each cached
  // query whose key starts with this one is refreshed.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['reconciliation-rules'] })
  const failureTitle = t('rules.notSaved', 'The rule could not be saved')
  // One mutation serves the switches of all rows, so a row has to compare its id with the one
  // being sent. Only is_active is passed on, which leaves the other fields out of the update.
  const turn = useMutation({
    mutationFn: ({ id, is_active }: Pick<StoredRule, 'id' | 'is_active'>) => updateRule(id, { is_active }),
    meta: { failureTitle },
    onSuccess: refresh,
  })
  const remove = useMutation({ mutationFn: deleteRule, meta: { failureTitle }, onSuccess: refresh })
  // The text for a missing account is for display. Sorting uses targetOf itself and so sees
  // undefined, not this sentence.
  const target = (rule: StoredRule) => targetOf(rule) ?? t('rules.noTarget', 'No account: other rules go on')
  const switchOf = ({ id, name, is_active }: StoredRule) => {
    // While this row is being saved, the switch shows the value that was sent and cannot be
    // turned. As the mutation lasts until the new list is in, the switch does not jump back to the
    // old value in between. If saving fails, it returns to the stored one.
    const isTurning = turn.isPending && turn.variables.id === id
    return (
      <Switch
        hideLabel
        label={t('rules.isActive', '{{name}} is active', { name })}
        disabled={!canEdit || isTurning}
        value={isTurning ? turn.variables.is_active : is_active}
        onChange={(next) => turn.mutate({ id, is_active: next })}
      />
    )
  }
  // Shared by the table and the narrow list, so both offer the same entries. Delete removes the
  // rule as soon as it is chosen, with no question asked here.
  const menuOf = (rule: StoredRule): MenuEntry[] => [
    { label: t('rules.edit', 'Edit Rule'), icon: Pencil, onSelect: () => onEdit(rule) },
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate(rule.id) },
  ]
  // Columns and list rows are built from the same helpers, so a change to the wording of a target
  // or to the switch shows up in both. RuleTable passes no menu at all to those who cannot edit.
  return (
    <DataTable
      label={t('rules.title', 'Rules')}
      rows={rules}
      nameOf={({ name }) => name}
      menuOf={canEdit ? menuOf : undefined}
      columns={[
        {
          id: 'name',
          label: t('common:column.name', 'Name'),
          width: 180,
          // Sorting works on the plain name, as the cell may be a button and has no order of its
          // own.
          sortBy: ({ name }) => name,
          cell: (rule) =>
            canEdit ? (
              <RowButton onClick={() => onEdit(rule)}>{rule.name}</RowButton>
            ) : (
              <b className="font-medium">{rule.name}</b>
            ),
        },
        { id: 'conditions', label: t('rules.when', 'When'), width: 260, grow: 2, cell: writeConditions },
        { id: 'target', label: t('rules.target', 'Filed under'), width: 220, grow: 1, sortBy: targetOf, cell: target },
        {
          id: 'active',
          label: t('rules.active', 'Active'),
          width: 90,
          grow: 0,
          stays: true,
          // Active rules give 0 and inactive ones 1, so ascending order puts the active ones at
          // the top.
          sortBy: ({ is_active }) => Number(!is_active),
          cell: switchOf,
        },
      ]}
      listRow={(rule) => ({
        onOpen: canEdit ? () => onEdit(rule) : undefined,
        title: rule.name,
        detail: `${writeConditions(rule)} · ${target(rule)}`,
        menu: (
          <span className="flex items-center gap-2">
            {switchOf(rule)}
            {canEdit && <MoreMenu name={rule.name} size="sm" entries={menuOf(rule)} />}
          </span>
        ),
      })}
    />
  )
}
