import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRows } from '~/packages/core/groupRows'
import { Amount } from '~/modules/finance/services/cells'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { safeLink } from '~/shared/ui/safeLink'
import { RfqResponseDialog } from './RfqResponseDialog'
import { ChoiceBadge } from './SupplierCells'
import { answerStates, frequencies } from './suppliers'
import { answersQuery, type Answer } from './suppliersData'

type Props = { supplierId: string; canEdit: boolean }

/** What this supplier offered, beside what others offered for the same. */
export function SupplierAnswers({ supplierId, canEdit }: Props) {
  const { t } = useTranslation('bills')
  const answers = useQuery(answersQuery(useWorkspaceId(), supplierId))
  const [edited, setEdited] = useState<Answer | 'new'>()
  return (
    <PageSection
      title={t('answers.title', 'Requests for quotation')}
      add={canEdit ? { label: t('answers.add', 'Add answer'), onClick: () => setEdited('new') } : undefined}
    >
      <QueryView
        query={answers}
        size="panel"
        empty={<EmptyLine>{t('answers.none', 'They have answered no request yet')}</EmptyLine>}
      >
        {(rows) =>
          groupRows(rows, ({ request_title }) => request_title).map(([title, own]) => (
            <div key={title} className="mb-5">
              <h3 className="mb-2 text-sm font-medium">{title}</h3>
              <ul className="flex gap-3 overflow-x-auto pb-1">
                {own.map((answer) => (
                  <li
                    key={answer.id}
                    className={classes(
                      'w-56 shrink-0 rounded-md border p-3 text-sm',
                      answer.supplier_id === supplierId && 'border-primary bg-primary-soft',
                    )}
                  >
                    <AnswerFacts answer={answer} />
                    {canEdit && (
                      <Button size="xs" variant="ghost" onClick={() => setEdited(answer)}>
                        {t('edit', 'Edit')}
                      </Button>
                    )}
                  </li>
                ))}
              </ul>
            </div>
          ))
        }
      </QueryView>
      {edited && (
        <RfqResponseDialog
          supplierId={supplierId}
          answer={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </PageSection>
  )
}

function AnswerFacts({ answer }: { answer: Answer }) {
  const { t } = useTranslation('bills')
  const { proposed_frequency, score_overall } = answer
  const often = proposed_frequency ? frequencies[proposed_frequency]?.label : undefined
  const facts: [string, string | null][] = [
    [t('answers.strengths', 'Strengths'), answer.strengths],
    [t('answers.weaknesses', 'Weaknesses'), answer.weaknesses],
    [
      t('suppliers.contact', 'Contact person'),
      [answer.contact_name, answer.contact_email].filter(Boolean).join(comma()),
    ],
    [t('answers.notes', 'What they say'), answer.response_notes],
    [t('answers.evaluation', 'What we think'), answer.evaluation_notes],
  ]
  const demo = answer.video_demo_url && safeLink(answer.video_demo_url)
  return (
    <>
      <p className="truncate font-medium">{answer.supplier?.name}</p>
      <p className="heading my-1 text-xl">
        <Amount value={answer.proposed_amount} currency={answer.currency} />
      </p>
      <p className="mb-2 flex flex-wrap items-center gap-2 text-xs text-muted-foreground">
        <ChoiceBadge choices={answerStates} value={answer.status} />
        {often && t(often.key, often.english)}
        {score_overall !== null && <span>{t('answers.score', 'Score {{score}}', { score: score_overall })}</span>}
      </p>
      {facts.map(
        ([label, words]) =>
          words && (
            <p key={label} className="mb-1 text-xs wrap-anywhere whitespace-pre-line">
              <span className="text-muted-foreground">
                {label}
                {colon()}
              </span>
              {words}
            </p>
          ),
      )}
      {demo && (
        <a href={demo} target="_blank" rel="noopener noreferrer" className="text-xs text-primary-text hover:underline">
          {t('answers.openDemo', 'Open demo')}
        </a>
      )}
    </>
  )
}
