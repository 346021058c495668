import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ledgerQueries, postingProblem } from '~/modules/finance/services/postings'
import { useAddRate } from '~/modules/finance/services/useAddRate'
import { normalizeBackendError } from '~/packages/db/backendError'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { endFailure, failureId, showFailure } from '~/shared/notices/showFailure'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import {
  enterTransaction,
  matchTransaction,
  payFromBank,
  unmatchTransaction,
  type FittingEntry,
  type NewEntryLine,
  type OpenDocument,
  type OpenLine,
  type PaidPart,
} from './reconcileData'

/** A line that was matched on this visit. It stays where it was, so that it can be taken back. */
export type Settled = {
  line: OpenLine
  entry: Pick<FittingEntry, 'entry_id' | 'entry_date' | 'reference' | 'description' | 'source_type'> | OpenDocument
  /** Absent until the backend has answered. */
  matchId?: string
  /** How many invoices or bills it has paid beside that one. */
  others?: number
}

const most = 30
const shownElsewhere = [
  'bank-account-txn-stats',
  'bank-accounts',
  'bank-transactions',
  'invoices',
  'invoices-totals',
  'bills',
  'bill-sums',
  'credit-notes',
  'payment-runs',
  'expenses',
]

/** Matches lines before the backend has answered, and puts back what it refuses. */
export function useMatching() {
  const { t, i18n } = useTranslation('bank')
  const queryClient = useQueryClient()
  const addRate = useAddRate()
  const [settled, setSettled] = useState<Settled[]>([])
  const failed = t('match.failed', 'This line could not be matched')
  const refresh = () => {
    endFailure(failed)
    for (const name of [...shownElsewhere, ...ledgerQueries]) void queryClient.invalidateQueries({ queryKey: [name] })
    // What is matched fits nothing else any more.
    void queryClient.invalidateQueries({ queryKey: ['open-bank-lines', 'fitting'] })
  }
  const remove = (lineId: string) => setSettled((all) => all.filter(({ line }) => line.id !== lineId))

  const keep = (next: Settled) =>
    setSettled((all) => [...all.filter(({ line }) => line.id !== next.line.id).slice(1 - most), next])
  const tell = (error: unknown) => {
    if (isNetworkFailure(error)) return showFailure(error, failed)
    const isLate = normalizeBackendError(error).hint === 'changed'
    const text = isLate
      ? t('pay.late', 'Somebody has recorded a payment for it in the meantime')
      : postingProblem(error, t, i18n.language, failed)
    showToast({
      id: failureId(failed),
      kind: 'error',
      title: failed,
      text: text === failed ? undefined : text,
      action: addRate(error),
    })
  }
  /** Asks before it takes a payment a second time that was entered already. Undefined if it was the same one. */
  const payOnce = async (line: OpenLine, parts: PaidPart[], restAccountId?: string): Promise<string | undefined> => {
    try {
      return (await payFromBank(line.id, parts, restAccountId)).id
    } catch (error) {
      const [reason, ...number] = (normalizeBackendError(error).hint ?? '').split(' ')
      if (reason !== 'entered') throw error
      const isAnother = await askToConfirm({
        title: t('pay.entered', 'Is this another payment for {{number}}?', { number: number.join(' ') }),
        text: t(
          'pay.enteredText',
          'The same amount was entered for it before, and waits for its line at the bank. If it is this one, match it with that entry.',
        ),
        action: t('pay.another', 'Another payment'),
        danger: false,
      })
      return isAnother ? (await payFromBank(line.id, parts, restAccountId, true)).id : undefined
    }
  }
  return {
    settled,
    /** With the account of the difference, where they have one. */
    match: async (line: OpenLine, entry: FittingEntry, differenceAccountId?: string) => {
      keep({ line, entry })
      try {
        const { id } = await matchTransaction({
          bankTransactionId: line.id,
          matchType: 'manual',
          matchId: entry.entry_id,
          differenceAccountId,
        })
        keep({ line, entry, matchId: id })
        refresh()
      } catch (error) {
        remove(line.id)
        tell(error)
      }
    },
    /** Pays invoices or bills by the line, which also posts and matches them. What is too much goes to an account of its own. */
    pay: async (
      line: OpenLine,
      [first, ...others]: [OpenDocument, ...OpenDocument[]],
      amounts?: number[],
      restAccountId?: string,
    ) => {
      const paid = { line, entry: first, others: others.length }
      keep(paid)
      try {
        const parts = [first, ...others].map(({ document_id }, index): PaidPart => ({
          id: crypto.randomUUID(),
          document_id,
          amount: amounts?.[index] ?? Math.abs(line.amount),
        }))
        const id = await payOnce(line, parts, restAccountId)
        if (!id) return remove(line.id)
        keep({ ...paid, matchId: id })
        refresh()
      } catch (error) {
        remove(line.id)
        tell(error)
        void queryClient.invalidateQueries({ queryKey: ['open-bank-lines'] })
      }
    },
    /** False where the books refused it, so that the form can stay. */
    enter: async (
      line: OpenLine,
      entryId: string,
      description: string,
      lines: NewEntryLine[],
      expenseId?: string,
    ): Promise<boolean> => {
      try {
        const { id: matchId } = await enterTransaction({ lineId: line.id, entryId, description, lines, expenseId })
        const day = line.transaction_date
        const entry = { entry_id: entryId, entry_date: day, reference: null, description, source_type: null }
        keep({ line, entry, matchId })
        refresh()
        return true
      } catch (error) {
        tell(error)
        return false
      }
    },
    undo: async (lineId: string, matchId: string) => {
      try {
        await unmatchTransaction(matchId)
        remove(lineId)
        refresh()
        endFailure(t('match.notUndone', 'The match could not be undone'))
        await queryClient.invalidateQueries({ queryKey: ['open-bank-lines'] })
      } catch (error) {
        showFailure(error, t('match.notUndone', 'The match could not be undone'))
      }
    },
  }
}
export type Matching = ReturnType<typeof useMatching>
