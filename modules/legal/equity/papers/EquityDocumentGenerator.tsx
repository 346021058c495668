import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { LegalEntity } from '~/shared/companies/companies'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { showToast } from '~/shared/ui/showToast'
import { agreementType } from '~/modules/legal/equity/agreements/agreements'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { Constitution } from './Constitution'
import { DraftedPaper, type Draft } from './DraftedPaper'
import { paperDataOf, paperOf, particularsOf } from './paperForm'
import {
  findGrants,
  generateEquityDocument,
  grantFactsQuery,
  letterOfPaper,
  templatesQuery,
  type GrantFacts,
} from './papersData'
import { Particulars } from './Particulars'
import { useAiFailure } from './useAiFailure'

type Props = { company: LegalEntity; grant?: GrantFacts }

/** Writes a paper from the particulars of a grant, beside the paper as it will print. */
export function EquityDocumentGenerator({ company, grant }: Props) {
  const { t, i18n } = useTranslation('equity')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { count } = useShareFormat()
  const templates = useQuery(templatesQuery(company.id)).data ?? []
  // A new try that fails leaves the last one in sight.
  const [draft, setDraft] = useState<Draft>()
  const [constitutionText, setConstitutionText] = useState('')
  const tellFailure = useAiFailure()
  const form = useForm(
    () => paperOf(company, grant),
    ({ jurisdiction, employeeName }) => ({
      jurisdiction: !jurisdiction.trim() && t('paper.noLaw', 'Choose which law applies'),
      employeeName: !employeeName.trim() && t('grant.whom', 'Choose who gets the shares'),
    }),
  )
  const { values, change } = form
  const own = templates.filter(({ document_type }) => document_type === values.documentType)
  const find = async (words: string, signal: AbortSignal): Promise<Option[]> =>
    (await findGrants(company.id, words, signal)).map(({ id, grantee_name, shares_granted, grant_date }) => ({
      value: id,
      label: grantee_name ?? '',
      note: `${count(shares_granted)} · ${writeDay(grant_date, i18n.language)}`,
    }))
  const takeGrant = useMutation({
    mutationFn: (id: string) => queryClient.fetchQuery(grantFactsQuery(id)),
    onSuccess: ([facts]) => facts && change(particularsOf(facts)),
    meta: { failureTitle: t('grant.oneFailed', 'This grant could not be loaded') },
  })
  const generate = useMutation({
    mutationFn: async (): Promise<Draft> => {
      const data = paperDataOf(company, values)
      const paper = { documentType: values.documentType, jurisdiction: data.jurisdiction }
      const templateHtml = own.find(({ id }) => id === values.template)?.html_content
      const email = values.documentType === agreementType ? values.email : null
      const answer = await generateEquityDocument({
        ...paper,
        ...data,
        templateHtml,
        letter: await letterOfPaper(workspaceId, { email, templateHtml }),
        customPrompt: values.customPrompt.trim() || undefined,
        constitutionText: constitutionText.trim() || undefined,
      })
      return { ...paper, ...answer, grantId: values.grant?.value }
    },
    onSuccess: (answer) => {
      setDraft(answer)
      showToast({ title: t('i18n.documentGeneratedSuccessfully', 'Document generated successfully') })
    },
    onError: (error) => tellFailure(error, t('paper.notGenerated', 'Failed to generate document')),
    meta: { tellsFailure: true },
  })
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-8 py-6 xl:grid-cols-[minmax(0,26rem)_minmax(0,1fr)]">
      <form
        className="grid content-start gap-4 sm:grid-cols-2"
        onSubmit={(event) => {
          event.preventDefault()
          if (form.check() && !generate.isPending) generate.mutate()
        }}
      >
        <div className="sm:col-span-2">
          <RecordPicker
            label={t('paper.grant', 'Grant')}
            find={find}
            value={values.grant}
            onChange={(next) => {
              change({ grant: next, ...(!next && { terms: undefined, email: null }) })
              if (next) takeGrant.mutate(next.value)
            }}
          />
        </div>
        <Particulars form={form} templates={own} currency={company.currency} />
        <div className="sm:col-span-2">
          <Constitution text={constitutionText} jurisdiction={values.jurisdiction} onChange={setConstitutionText} />
        </div>
        <div className="sm:col-span-2">
          <Button
            type="submit"
            icon={Sparkles}
            variant={draft ? 'secondary' : 'primary'}
            loading={generate.isPending}
            disabled={takeGrant.isPending}
          >
            {draft ? t('paper.again', 'Draft it again') : t('paper.generate', 'Draft with AI')}
          </Button>
        </div>
      </form>
      <DraftedPaper draft={draft} />
    </div>
  )
}
