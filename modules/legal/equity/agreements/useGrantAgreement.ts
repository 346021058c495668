import { keepPreviousData, useMutation, useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query'
import { useSender } from '~/modules/legal/services/signing/useSender'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { refusal, refusedWords } from '~/packages/db/backendError'
import type { LegalEntity } from '~/shared/companies/companies'
import { showToast } from '~/shared/ui/showToast'
import { useSettled } from '~/shared/ui/useSettled'
import { findPlaceholders } from '~/modules/legal/equity/papers/papers'
import { grantFactsQuery, letterOfPaper, templatesQuery } from '~/modules/legal/equity/papers/papersData'
import type { PaperGrant } from '~/modules/legal/equity/papers/paperForm'
import { letterOfText } from '~/packages/core/languages/letterOfText'
import { agreementOf, ownAgreement } from './agreements'
import { agreementQuery, keepAgreement, sendGrantAgreement } from './agreementsData'

const fresh = { staleTime: 0 }

type Reader = { email: string | null; language?: string }

/** The company's own words for its agreements, and how these speak to the holder, unless somebody has chosen another language. */
async function wordsFor(queryClient: QueryClient, company: LegalEntity, { email, language }: Reader) {
  const own = ownAgreement(company, await queryClient.fetchQuery(templatesQuery(company.id)), language)
  return { own, letter: await letterOfPaper(company.workspace_id, { email, templateHtml: own, language }) }
}

/** In which language an agreement is written for somebody, where nobody has chosen one. */
export function useAgreementLanguage(company: LegalEntity | null, email: string | null): string | undefined {
  const queryClient = useQueryClient()
  const address = useSettled(email ?? '') || null
  return (
    useQuery({
      queryKey: ['grant-agreements', company?.id, 'language', address],
      queryFn: async () => company && (await wordsFor(queryClient, company, { email: address })).letter.language,
      enabled: company !== null,
      placeholderData: keepPreviousData,
    }).data ?? undefined
  )
}

/** Writes the agreements of a company's grants, and sends them to their holders. */
export function useGrantAgreement(company: LegalEntity | null) {
  const { t, i18n } = useTranslation('equity')
  const queryClient = useQueryClient()
  const sender = useSender()
  const { canAccess } = useModuleAccess()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['grant-agreements'] })
  const grantOf = async (id: string) => {
    const [grant] = await queryClient.fetchQuery({ ...grantFactsQuery(id), ...fresh })
    if (!grant) throw refusal(t('grant.missing', 'This grant does not exist, or you do not have access'))
    return grant
  }
  const textFor = async (of: LegalEntity, grant: PaperGrant, language?: string) => {
    const { own, letter } = await wordsFor(queryClient, of, { email: grant.grantee_email, language })
    return agreementOf(of, grant, own, letter)
  }
  /** How it will read, before anything is issued. */
  const preview = useMutation({
    mutationFn: async ({ grant, language }: { grant: PaperGrant; language?: string }) =>
      company ? textFor(company, grant, language) : '',
    meta: { failureTitle: t('agreement.notWritten', 'The agreement could not be written') },
  })
  const write = useMutation({
    mutationFn: async ({ grantId, language }: { grantId: string; language?: string }) => {
      if (company) await keepAgreement(grantId, await textFor(company, await grantOf(grantId), language))
    },
    onSettled: refresh,
    meta: { failureTitle: t('agreement.notWritten', 'The agreement could not be written') },
  })
  const send = useMutation({
    mutationFn: async ({ grantId, envelopeId }: { grantId: string; envelopeId: string }) => {
      const grant = await grantOf(grantId)
      const [agreement] = await queryClient.fetchQuery({ ...agreementQuery(grantId), ...fresh })
      if (!grant.grantee_email || !agreement) return undefined
      const gaps = findPlaceholders(agreement.html_content)
      if (gaps.length > 0) {
        const names = new Intl.ListFormat(i18n.language).format(gaps)
        throw refusal(t('paper.gaps', 'Still empty: {{names}}', { names }))
      }
      const letter = await letterOfText(agreement.html_content, 'equity')
      const name = `${letter.t('equity:paper.grantAgreement', 'Grant agreement')} – ${grant.grantee_name}`
      await sendGrantAgreement({ grant, agreement, sender, name, envelopeId })
      return grant.grantee_email
    },
    onSuccess: (email) =>
      showToast(
        email
          ? { title: t('agreement.sentTo', 'Grant agreement sent to {{email}}', { email }) }
          : { kind: 'error', title: t('i18n.noEmailAddressOnFileFor', 'No email address on file for this grantee') },
      ),
    onError: (error) =>
      showToast({
        kind: 'error',
        isBackground: true,
        title: t('agreement.notSent', 'Agreement recorded — email could not be sent ({{reason}})', {
          reason: refusedWords(error, t('agreement.tryAgain', 'try again later')),
        }),
      }),
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  return { preview, write, send, canSend: canAccess('esignature', 'contribute') }
}
