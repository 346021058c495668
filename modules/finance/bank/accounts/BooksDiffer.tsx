import { useMutation } from '@tanstack/react-query'
import { Scale } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { postBankDifference, type BankAccount } from '~/modules/finance/bank/bankData'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { ledgerQueries } from '~/modules/finance/services/postings'
import { Button } from '~/shared/ui/Button'
import { writeExactly } from '~/shared/ui/money'

/** Says by how much the books differ from the bank though all lines are matched, and posts that. */
export function BooksDiffer({ account, difference }: { account: BankAccount; difference: number }) {
  const { t, i18n } = useTranslation('bank')
  const { canEdit } = useBankRights()
  const refresh = useRefreshBank()
  const [id] = useState(() => crypto.randomUUID())
  const post = useMutation({
    mutationFn: () => postBankDifference(account.id, difference, id),
    onSuccess: () => refresh(...ledgerQueries),
    meta: { failureTitle: t('books.notPosted', 'The difference could not be posted') },
  })
  const amount = writeExactly(Math.abs(difference), account.currency, i18n.language)
  return (
    <div className="mx-4 mb-4 flex flex-wrap items-center gap-x-3 gap-y-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text md:mx-6">
      <Scale size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {difference > 0
          ? t(
              'books.less',
              'Your books show {{amount}} less than the bank. Most likely it was there before the first line.',
              {
                amount,
              },
            )
          : t(
              'books.more',
              'Your books show {{amount}} more than the bank. Most likely it had left before the first line.',
              {
                amount,
              },
            )}
      </span>
      {canEdit && (
        <Button size="sm" loading={post.isPending} onClick={() => post.mutate()}>
          {t('books.post', 'Post {{amount}}', { amount })}
        </Button>
      )}
    </div>
  )
}
