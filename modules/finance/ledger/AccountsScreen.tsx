import { useQuery } from '@tanstack/react-query'
import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountDialog } from '~/modules/finance/services/AccountDialog'
import { accountTypeKeys, accountTypes, type Account } from '~/modules/finance/services/accounts'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { LedgerPage } from '~/modules/finance/services/LedgerPage'
import { useTaxJurisdiction } from '~/modules/finance/services/useTaxJurisdiction'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { AccountListCard } from './AccountListCard'
import { buildAccountTree, treeLines } from './accountTree'

type Opened = { account?: Account; below?: Account }

/** The chart of accounts as a tree, by the parts of the statements. */
export function AccountsScreen() {
  const { t } = useTranslation('finance')
  const query = useQuery(accountsQuery(useWorkspaceId()))
  const { template } = useTaxJurisdiction()
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const [opened, setOpened] = useState<Opened>()
  const isPhone = useIsMobile()
  const taxOf = (code: string | null) => template.taxes.find((tax) => tax.code === code)
  const newAccount = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => setOpened({})}>
      {t('account.new', 'New Account')}
    </Button>
  )
  return (
    <LedgerPage actions={newAccount}>
      <LedgerView query={query} errorTitle={t('accounts.failed', 'Accounts could not be loaded')}>
        {(accounts) =>
          accountTypeKeys.map((type) => {
            const lines = treeLines(buildAccountTree(accounts.filter(({ account_type }) => account_type === type)))
            if (lines.length === 0) return null
            const { plural } = accountTypes[type]
            return (
              <section key={type} className="pt-5 last:pb-8">
                <h2 className="px-4 pb-1.5 text-sm font-semibold md:px-6">{t(plural.key, plural.english)}</h2>
                <ul className="border-t">
                  {lines.map((line) =>
                    isPhone ? (
                      <AccountListCard
                        key={line.id}
                        account={line}
                        taxRateOf={(code) => taxOf(code)?.rate}
                        onOpen={canEdit ? () => setOpened({ account: line }) : undefined}
                      />
                    ) : (
                      <li
                        key={line.id}
                        className="group/row relative flex h-8 items-center gap-3 border-b border-border/70 pe-4 text-sm hover:bg-hover md:pe-6 pointer-coarse:h-11"
                      >
                        <button
                          type="button"
                          disabled={!canEdit}
                          onClick={() => setOpened({ account: line })}
                          className="ring-inset-focus flex h-full min-w-0 flex-1 items-center gap-3 ps-4 text-start md:ps-6"
                        >
                          <span
                            className="tnum w-12 shrink-0 text-muted-foreground"
                            style={{ marginInlineStart: line.level * 20 }}
                          >
                            {line.code}
                          </span>
                          <span className={line.is_active ? 'truncate font-medium' : 'truncate text-muted-foreground'}>
                            {line.name}
                          </span>
                          {!line.is_active && <Tag>{t('account.resting', 'Not in use')}</Tag>}
                        </button>
                        {taxOf(line.tax_rate) && (
                          <span className="text-xs text-muted-foreground">{taxOf(line.tax_rate)?.rate} %</span>
                        )}
                        {canEdit && (
                          <span className="opacity-0 group-hover/row:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
                            <MoreMenu
                              name={line.name}
                              size="sm"
                              entries={[
                                {
                                  label: t('account.edit', 'Edit Account'),
                                  icon: Pencil,
                                  onSelect: () => setOpened({ account: line }),
                                },
                                {
                                  label: t('account.addBelow', 'Add account below'),
                                  icon: Plus,
                                  onSelect: () => setOpened({ below: line }),
                                },
                              ]}
                            />
                          </span>
                        )}
                      </li>
                    ),
                  )}
                </ul>
              </section>
            )
          })
        }
      </LedgerView>
      <section className="pt-3 pb-8">
        <h2 className="px-4 pb-1.5 text-sm font-semibold md:px-6">{t('taxes', 'Tax codes')}</h2>
        <ul className="border-t">
          {template.taxes.map(({ code, name, rate }) => (
            <li key={code} className="flex h-8 items-center gap-3 border-b border-border/70 px-4 text-sm md:px-6">
              <span className="w-12 shrink-0 text-muted-foreground">{code}</span>
              <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
              <span className="tnum text-muted-foreground">{rate} %</span>
            </li>
          ))}
        </ul>
      </section>
      {opened && <AccountDialog {...opened} onClose={() => setOpened(undefined)} />}
    </LedgerPage>
  )
}
