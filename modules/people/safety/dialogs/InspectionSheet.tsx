import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { ResultBadge } from '~/modules/people/safety/ResultBadge'
import { ownSafetyAddress, readSections } from '~/modules/people/safety/safety'
import { inspectionQuery, type Inspection } from '~/modules/people/safety/safetyData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { SafetyPhoto } from '~/modules/people/safety/SafetyPhoto'
import { ActionDialog } from './ActionDialog'
import { FollowingActions } from './FollowingActions'

/** What was found in an inspection, question by question. */
export function InspectionSheet({ inspection, onClose }: { inspection: Inspection; onClose: () => void }) {
  const { t } = useTranslation('safety')
  const query = useQuery(inspectionQuery(inspection.id))
  const [isAdding, setAdding] = useState(false)
  const navigate = useNavigate()
  const isOwn = inspection.conducted_by === useUserId()
  const words: Record<string, string> = {
    yes: t('answer.yes', 'Yes'),
    no: t('answer.no', 'No'),
    na: t('answer.na', 'Does not apply'),
  }
  if (isAdding) {
    return (
      <ActionDialog
        about={{ inspection_id: inspection.id, site_id: inspection.site_id }}
        onClose={() => setAdding(false)}
      />
    )
  }
  return (
    <Sheet title={inspection.title} onClose={onClose}>
      <div className="grid gap-4 px-5 py-4 text-sm">
        <div className="flex items-center justify-between gap-3">
          <ResultBadge inspection={inspection} />
          <Button size="sm" icon={Plus} onClick={() => setAdding(true)}>
            {t('action.add', 'Add action')}
          </Button>
        </div>
        {isOwn && inspection.status === 'in_progress' && (
          <Button variant="primary" onClick={() => void navigate(`${ownSafetyAddress}/inspect/${inspection.id}`)}>
            {t('inspection.continue', 'Continue')}
          </Button>
        )}
        <FollowingActions isOfThis={({ inspection_id }) => inspection_id === inspection.id} />
        <QueryView query={query} size="panel">
          {([found]) => {
            const answers = Array.isArray(found?.answers) ? found.answers.map((one) => jsonObject(one)) : []
            const questions = readSections(found?.template?.sections).flatMap((section) => section.questions)
            if (answers.length === 0)
              return <p className="text-muted-foreground">{t('inspection.none', 'Nothing answered yet')}</p>
            return (
              <ul className="divide-y">
                {answers.map((answer, index) => {
                  const value = jsonText(answer.value)
                  const photo = jsonText(answer.photo)
                  return (
                    <li key={index} className="grid gap-1.5 py-3">
                      <span className="flex items-start gap-3">
                        <span className="min-w-0 flex-1">
                          {jsonText(answer.question) || questions.find(({ id }) => id === answer.question_id)?.text}
                        </span>
                        <StatusBadge
                          status={value}
                          variant={value === 'no' ? 'red' : value === 'yes' ? 'green' : 'neutral'}
                          label={words[value]}
                        />
                      </span>
                      {jsonText(answer.note) && <span className="text-muted-foreground">{jsonText(answer.note)}</span>}
                      {photo && <SafetyPhoto path={photo} className="max-h-56" />}
                    </li>
                  )
                })}
              </ul>
            )
          }}
        </QueryView>
        {query.data?.[0]?.signature_url?.startsWith('data:image/') && (
          <img
            src={query.data[0].signature_url}
            alt={t('signature', 'Signature')}
            className="h-16 justify-self-start rounded-md bg-white p-2"
          />
        )}
      </div>
    </Sheet>
  )
}
