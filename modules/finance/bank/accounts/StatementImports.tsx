import { comma } from '~/packages/core/languages/comma'
import { useMutation } from '@tanstack/react-query'
import { FileUp, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { takeBackStatement, useBankStatementImports } from '~/modules/finance/bank/bankData'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeExactly } from '~/shared/ui/money'

/** The statements that were taken in. */
export function StatementImports({ accountId, currency }: { accountId: string; currency: string }) {
  const { t, i18n } = useTranslation('bank')
  const { canEdit } = useBankRights()
  const refresh = useRefreshBank()
  const takeBack = useMutation({
    mutationFn: takeBackStatement,
    onSuccess: () => refresh(...ledgerQueries),
    meta: { failureTitle: t('imports.notTakenBack', 'The import could not be undone') },
  })
  const askToTakeBack = async (id: string, name: string, count: number) => {
    const isSure = await askToConfirm({
      title: t('imports.takeBackTitle', 'Undo the import of {{name}}?', { name }),
      text: t('imports.takeBackText', {
        defaultValue_one: 'Its line is removed from this account.',
        defaultValue_other: 'Its {{count}} lines are removed from this account.',
        count,
      }),
      action: t('imports.takeBack', 'Undo import'),
    })
    if (isSure) await takeBack.mutateAsync(id).catch(() => undefined)
  }
  const imports = useBankStatementImports(accountId)
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  return (
    <div className="scroll-region">
      <LedgerView
        query={imports}
        errorTitle={t('imports.failed', 'Imports could not be loaded')}
        empty={<EmptyState icon={FileUp} title={t('imports.empty', 'No statements imported yet')} />}
      >
        {(rows) => (
          <ul aria-label={t('account.imports', 'Imports')} className="divide-y border-b">
            {rows.map((one) => (
              <li key={one.id} className="flex flex-wrap items-center gap-x-6 gap-y-1 px-4 py-3 text-sm md:px-6">
                <span className="min-w-52 flex-1">
                  <span className="block truncate font-medium">{one.file_name ?? one.source_kind.toUpperCase()}</span>
                  <span className="text-xs text-muted-foreground">
                    {one.first_day && one.last_day
                      ? `${writeDay(one.first_day, i18n.language)} – ${writeDay(one.last_day, i18n.language)}`
                      : t('imports.nothingNew', 'Nothing new')}
                  </span>
                </span>
                <span className="text-muted-foreground">
                  {t('reconcile.lines', {
                    defaultValue_one: '1 line',
                    defaultValue_other: '{{count}} lines',
                    count: one.line_count,
                  })}
                  {one.known_count > 0 &&
                    comma() + t('imports.known', '{{count}} known already', { count: one.known_count })}
                </span>
                <span className="tnum sm:w-48 sm:text-end">
                  +{write(one.money_in)} <span className="text-muted-foreground">−{write(one.money_out)}</span>
                </span>
                <span className="text-xs text-muted-foreground sm:w-28 sm:text-end">
                  <Moment value={one.imported_at} />
                </span>
                {canEdit && one.line_count > 0 && one.matched.length === 0 && (
                  <Button
                    size="sm"
                    variant="ghost"
                    icon={Undo2}
                    onClick={() =>
                      askToTakeBack(one.id, one.file_name ?? one.source_kind.toUpperCase(), one.line_count)
                    }
                  >
                    {t('imports.takeBack', 'Undo import')}
                  </Button>
                )}
              </li>
            ))}
          </ul>
        )}
      </LedgerView>
    </div>
  )
}
