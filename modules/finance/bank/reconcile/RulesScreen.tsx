import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Play, Plus, Trash2, Workflow } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { accountName } from '~/modules/finance/services/accounts'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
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
  const { canEdit } = useBankRights()
  const { autoMatch, isMatching } = useReconciliation()
  const [edited, setEdited] = useState<StoredRule | 'new'>()
  const targetOf = ({ target_account_id }: StoredRule) => {
    const account = accounts.find(({ id }) => id === target_account_id)
    return account && accountName(account)
  }
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('rules.new', 'New Rule')} onClick={() => setEdited('new')} />
  )
  return (
    <Page
      title={t('reconcile.title', 'Reconcile')}
      ground="sheet"
      scrolls={false}
      path={
        <Link to="/finance/bank" className="text-sm text-muted-foreground hover:text-foreground max-sm:hidden">
          {t('nav:bank', 'Bank')} /
        </Link>
      }
      actions={
        <>
          {canEdit && (
            <Button icon={Play} loading={isMatching} onClick={() => void autoMatch().catch(() => undefined)}>
              {t('rules.run', 'Run rules')}
            </Button>
          )}
          {add}
        </>
      }
    >
      <ReconcileTabs value="rules" />
      {canEdit && <TillRules />}
      <div className="scroll-region">
        <LedgerView
          query={rules}
          errorTitle={t('rules.failed', 'The rules could not be loaded')}
          empty={
            <EmptyState
              icon={Workflow}
              title={t('rules.empty', 'No rules yet')}
              text={t('rules.use', 'File what comes back every month, such as card fees, under its account by itself')}
              actions={add}
            />
          }
        >
          {(rows) => (
            <ul aria-label={t('rules.title', 'Rules')} className="divide-y border-b">
              {rows.map((rule) => (
                <RuleRow
                  key={rule.id}
                  rule={rule}
                  target={targetOf(rule)}
                  canEdit={canEdit}
                  onEdit={() => setEdited(rule)}
                />
              ))}
            </ul>
          )}
        </LedgerView>
      </div>
      {edited && <RuleDialog rule={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </Page>
  )
}

type RowProps = { rule: StoredRule; target: string | undefined; canEdit: boolean; onEdit: () => void }

function RuleRow({ rule, target, canEdit, onEdit }: RowProps) {
  const { t } = useTranslation('bank')
  const queryClient = useQueryClient()
  const { writeConditions } = useRuleWords()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['reconciliation-rules'] })
  const failureTitle = t('rules.notSaved', 'The rule could not be saved')
  const turn = useMutation({
    mutationFn: (is_active: boolean) => updateRule(rule.id, { is_active }),
    meta: { failureTitle },
    onSuccess: refresh,
  })
  const remove = useMutation({ mutationFn: () => deleteRule(rule.id), meta: { failureTitle }, onSuccess: refresh })
  return (
    <li className="flex items-center gap-4 px-4 py-3 text-sm md:px-6">
      <span className="min-w-0 flex-1">
        <span className={rule.is_active ? 'block font-medium' : 'block font-medium text-muted-foreground'}>
          {rule.name}
        </span>
        <span className="text-xs text-muted-foreground">{writeConditions(rule)}</span>
      </span>
      <span className="min-w-0 truncate text-muted-foreground max-sm:hidden">
        {target ?? t('rules.noTarget', 'No account: other rules go on')}
      </span>
      <Switch
        hideLabel
        label={t('rules.isActive', '{{name}} is active', { name: rule.name })}
        disabled={!canEdit || turn.isPending}
        value={turn.isPending ? turn.variables : rule.is_active}
        onChange={(next) => turn.mutate(next)}
      />
      {canEdit && (
        <MoreMenu
          name={rule.name}
          size="sm"
          entries={[
            { label: t('rules.edit', 'Edit Rule'), icon: Pencil, onSelect: onEdit },
            { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate() },
          ]}
        />
      )}
    </li>
  )
}
