import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeBackendError } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { classList } from './equity'
import {
  cancelEquityGrant,
  correctEquityTransaction,
  duplicateEquityGrant,
  exerciseGrant,
  issueEquityGrant,
  pauseGrant,
  recordEquityTransaction,
  resumeGrant,
  terminateEquityGrant,
} from './equityData'
import { useEquityRefresh } from './useEquity'

/** Leads to the class or the company that may not have so many shares, beside the form that waits for it. */
function useWayToLimit() {
  const { t } = useTranslation('equity')
  return (error: unknown) => {
    const [, kind, id] = /^not_authorized (class|company) (\S+)$/.exec(normalizeBackendError(error).hint ?? '') ?? []
    if (!kind) return undefined
    const href = kind === 'class' ? `${classList.href}/${id}` : `/ops/entity/${id}`
    return { label: t('ledger.openLimit', 'Open'), onClick: () => void window.open(href, '_blank', 'noopener') }
  }
}

type Act<Wish, Answer> = { run: (wish: Wish) => Promise<Answer>; done: string; failed: string }

/** Each act is one procedure: all of it is written, or nothing. */
function useAct<Wish, Answer>({ run, done, failed }: Act<Wish, Answer>) {
  const refresh = useEquityRefresh()
  const wayToLimit = useWayToLimit()
  return useMutation({
    mutationFn: run,
    onSuccess: () => showToast({ title: done }),
    // Somebody else may have been first: then the page shows what they did.
    onError: (error) => showFailure(error, failed, wayToLimit(error)),
    onSettled: refresh,
    meta: { tellsFailure: true, failureTitle: failed },
  })
}

export function useEquityGrants() {
  const { t } = useTranslation('equity')
  const notChanged = t('grant.notChanged', 'The grant could not be changed')
  return {
    issueGrant: useAct({
      run: issueEquityGrant,
      done: t('i18n.grantIssuedSuccessfully', 'Grant issued successfully'),
      failed: t('grant.notIssued', 'The grant could not be issued'),
    }),
    exerciseOptions: useAct({
      run: exerciseGrant,
      done: t('i18n.optionsExercisedSharesAddedToCap', 'Options exercised — shares added to cap table'),
      failed: t('grant.notExercised', 'The exercise could not be recorded'),
    }),
    pauseVesting: useAct({ run: pauseGrant, done: t('i18n.vestingPaused', 'Vesting paused'), failed: notChanged }),
    resumeVesting: useAct({ run: resumeGrant, done: t('i18n.vestingResumed', 'Vesting resumed'), failed: notChanged }),
    cancelGrant: useAct({
      run: cancelEquityGrant,
      done: t('i18n.grantCancelledUnvestedSharesReturnedTo', 'Grant cancelled — unvested shares returned to pool'),
      failed: notChanged,
    }),
    terminateGrant: useAct({
      run: terminateEquityGrant,
      done: t('i18n.grantTerminated', 'Grant terminated'),
      failed: notChanged,
    }),
    duplicateGrant: useAct({
      run: ({ grantId, id, holderId }: { grantId: string; id: string; holderId: string }) =>
        duplicateEquityGrant(grantId, id, holderId),
      done: t('i18n.grantDuplicatedSuccessfully', 'Grant duplicated successfully'),
      failed: t('grant.notDuplicated', 'The grant could not be duplicated'),
    }),
  }
}

/** What is written into the ledger by hand. */
export function useEquityLedger() {
  const { t } = useTranslation('equity')
  const failed = t('ledger.notRecorded', 'Nothing was recorded')
  return {
    transferShares: useAct({
      run: recordEquityTransaction,
      done: t('i18n.sharesTransferredSuccessfully', 'Shares transferred successfully'),
      failed,
    }),
    record: useAct({ run: recordEquityTransaction, done: t('ledger.recorded', 'Transaction recorded'), failed }),
    correct: useAct({
      run: correctEquityTransaction,
      done: t('ledger.corrected', 'The entry is taken back by a new one'),
      failed,
    }),
  }
}
