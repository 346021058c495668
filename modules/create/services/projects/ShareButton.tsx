import { useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isOnCanvas, type ProjectKind } from '~/shared/editor/projects/projectKinds'
import { ShareDesignDialog } from '~/modules/create/services/ShareDesignDialog'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Audience } from './Audience'
import { projectOwnerQuery } from './projectOwner'
import { useDesignGate, useMissingApprovals } from './useDesignGate'

type Props = {
  project: { id: string; name: string; kind: ProjectKind; folder_id?: string | null }
  saving: Saving
  canShare?: boolean
  /** Its template wants somebody to agree first. */
  needsApproval?: boolean
  /** Finishes what is being done, so that it is shared, too. */
  commitInteraction?: () => void
  /** Before somebody has to agree. */
  onAsk?: () => void
  /** Where another button is the main one. */
  isQuiet?: boolean
}

/** What is shared is what is stored: unsaved changes are saved first, and the dialog opens after them. */
export function ShareButton(props: Props) {
  const { project, saving, canShare = true, needsApproval = false, commitInteraction, onAsk, isQuiet = false } = props
  const { t } = useTranslation('sharing')
  const gate = useDesignGate()
  const isMissing = useMissingApprovals(project.id, { share: needsApproval })
  const [step, setStep] = useState<'saving' | 'open'>()
  // One that is empty yet is stored with its first change, or now.
  const isNew = useQuery(projectOwnerQuery(project.id)).data?.length === 0

  async function handleSlidesShare(): Promise<void> {
    commitInteraction?.()
    if (isNew || saving.persistence.state.get().isDirty) {
      const title = isOnCanvas(project.kind)
        ? t('slidesShell.savingBeforeSharing', 'Saving your design before sharing…')
        : t('share.savingFirst', 'Saving your changes before sharing…')
      showToast({ kind: 'info', title })
      setStep('saving')
      const isSaved = await saving.saveDocument('manual')
      // The top bar says what is the matter.
      if (!isSaved) return setStep(undefined)
    }
    return setStep('open')
  }
  const ask = () => {
    if (needsApproval) onAsk?.()
    gate.attempt('share', project, { gate: canShare, requiresApproval: needsApproval }, () => void handleSlidesShare())
  }
  return (
    <>
      <Audience project={project} />
      <Button variant={isQuiet ? 'secondary' : 'primary'} loading={step === 'saving'} onClick={ask}>
        {t('share.button', 'Share')}
        {isMissing('share') && (
          <span className="font-normal opacity-80 max-sm:sr-only">
            {t('templates:needsApproval', 'Needs approval')}
          </span>
        )}
      </Button>
      {gate.dialog}
      <Suspense>
        {step === 'open' && <ShareDesignDialog design={project} onClose={() => setStep(undefined)} />}
      </Suspense>
    </>
  )
}
