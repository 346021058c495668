import type { Account } from '~/packages/core/reports/accounts'

/** An account in a ledger: its number stands back behind its name. */
export function AccountLabel({ account: { code, name } }: { account: Pick<Account, 'code' | 'name'> }) {
  return (
    <>
      <span className="tnum me-1 text-muted-foreground">{code}</span> <span className="font-medium">{name}</span>
    </>
  )
}
