/*
 * Gathers what an offer needs and mounts the form only once all of it is there. Jobs, candidates,
 * currency and the selected company load independently, and isReady joins them. Writing then
 * creates a single offer object from them and gives it to the fields and the letter, which stay in
 * step through it.
 */
import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { recruitmentAddress } from '~/modules/people/recruitment/recruitment'
import { activeCandidatesQuery, requisitionsQuery } from '~/modules/people/recruitment/recruitmentData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { OfferFields } from './OfferFields'
import { OfferLetter } from './OfferLetter'
import { useOfferForm, type Known } from './useOfferForm'

/** Writes a letter that offers somebody a job, and sends it. */
export function OfferScreen() {
  const { t } = useTranslation('recruitment')
  const workspaceId = useWorkspaceId()
  const jobs = useQuery(requisitionsQuery(workspaceId))
  // The form begins with the last offer of somebody, so none from before that one may be shown.
  const candidates = useQuery({ ...activeCandidatesQuery(workspaceId), gcTime: 0 })
  const usual = useWorkspaceCurrency()
  const { isLoading, selectedEntity } = useSelectedEntity()
  // The currency of the selected company wins: with EUR for the workspace and CHF for the company
  // it is CHF. It stays empty until the workspace has answered.
  const currency = usual && (selectedEntity?.currency ?? usual)
  // The form reads its first values once, when it mounts, so it must not mount earlier. If this
  // turned false later, Writing would unmount and lose what was typed.
  const isReady = jobs.data && candidates.data && currency && !isLoading
  return (
    <Page
      title={t('offer.title', 'Offer')}
      path={<BackToList href={`${recruitmentAddress}?tab=offers`} label={t('offer.toList', 'Go to the offers')} />}
    >
      {isReady ? (
        <Writing known={{ jobs: jobs.data, candidates: candidates.data, currency }} />
      ) : (
        <QueryView query={jobs}>{() => <QueryView query={candidates}>{() => null}</QueryView>}</QueryView>
      )}
    </Page>
  )
}

function Writing({ known }: { known: Known }) {
  const [params] = useSearchParams()
  // The ids in the address bar only set the first choice. A later change of them does not alter
  // the offer.
  const offer = useOfferForm(known, params.get('job'), params.get('candidate'))
  return (
    <div className="grid max-w-page items-start gap-8 lg:grid-cols-[minmax(0,5fr)_minmax(0,6fr)]">
      <OfferFields known={known} offer={offer} />
      <OfferLetter offer={offer} />
    </div>
  )
}
