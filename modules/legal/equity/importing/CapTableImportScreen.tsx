import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Steps } from '~/shared/ui/Steps'
import { equityHref } from '~/modules/legal/equity/equity'
import { NoCompany } from '~/modules/legal/equity/NoCompany'
import { useEquityRights, useRegister } from '~/modules/legal/equity/useEquity'
import type { Choices, OpenedFile } from './checkedImport'
import { CheckStep } from './CheckStep'
import { FilesStep } from './FilesStep'
import { KindsStep } from './KindsStep'
import { useFileCheck } from './useFileCheck'

/** Brings the register over from another system. Until the last step nothing is written. */
export function CapTableImportScreen() {
  const { t } = useTranslation('equity')
  const { entityId, hasNoCompany } = useRegister()
  const { canEdit } = useEquityRights()
  return (
    <Page
      title={t('move.title', 'Bring the register over')}
      ground="sheet"
      width="page"
      path={<BackToList href={equityHref} label={t('move.back', 'Go to Equity')} />}
      actions={<CompanyChoice />}
    >
      {hasNoCompany ? (
        <NoCompany />
      ) : canEdit ? (
        entityId && <ImportSteps key={entityId} entityId={entityId} />
      ) : (
        <EmptyState title={t('move.closed', 'Only people who manage the finances can change who owns the company')} />
      )}
    </Page>
  )
}

const steps = ['files', 'kinds', 'check', 'result'] as const
const undecided: Choices = { taken: new Set(), classes: {} }

function ImportSteps({ entityId }: { entityId: string }) {
  const { t } = useTranslation('equity')
  const navigate = useNavigate()
  const [step, setStep] = useState<(typeof steps)[number]>('files')
  const [files, setFiles] = useState<OpenedFile[]>([])
  const [choices, setChoices] = useState(undecided)
  const check = useFileCheck(entityId)
  const decide = (next: Choices) => {
    setChoices(next)
    check.check({ files, choices: next })
  }
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-8 py-4">
      <Steps
        current={steps.indexOf(step)}
        labels={[
          t('move.files', 'Files'),
          t('move.kinds', 'What they are'),
          t('move.check', 'Check'),
          t('move.result', 'Result'),
        ]}
      />
      {step === 'files' && (
        <FilesStep
          onOpened={(opened) => {
            setFiles((before) => [...before, ...opened])
            setStep('kinds')
          }}
          onBack={files.length > 0 ? () => setStep('kinds') : undefined}
        />
      )}
      {step === 'kinds' && (
        <KindsStep
          files={files}
          onChange={setFiles}
          onMore={() => setStep('files')}
          onCheck={() => {
            setStep('check')
            decide(choices)
          }}
        />
      )}
      {step === 'check' && (
        <CheckStep
          {...{ entityId, check, choices }}
          onChoices={decide}
          onBack={() => {
            check.stop()
            setStep('kinds')
          }}
          onDone={() => setStep('result')}
        />
      )}
      {step === 'result' && (
        <EmptyState
          icon={CircleCheck}
          title={t('move.done', 'The register is here')}
          text={t('move.doneText', 'Drop the files again at any time: what is here stays as it is')}
          actions={
            <Button variant="primary" onClick={() => void navigate(equityHref)}>
              {t('move.open', 'Open the register')}
            </Button>
          }
        />
      )}
    </div>
  )
}
