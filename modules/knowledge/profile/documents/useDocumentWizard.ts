import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { classifyEdgeError } from '~/modules/knowledge/profile/edgeErrors'
import { isProfileForAi } from '~/modules/knowledge/services/profile/brainData'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { documentPackages } from '~/packages/core/documents/businessDocuments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { useBrainProfile } from '~/modules/knowledge/services/profile/useBrainProfile'
import { type DocumentStep, documentWizardSteps, type DocumentWizardForm, factsOf, newFacts, openFields } from './form'
import { writingEnds, writingQuery } from './writingData'

type Mode = 'documents' | 'brain'

/** The steps from the first question to the written documents. */
export function useDocumentWizard(first: DocumentWizardForm, profile: BrainProfile, onClose: () => void) {
  const { t } = useTranslation('docWizard')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { save } = useBrainProfile()
  const [step, setStep] = useState<DocumentStep>('mode')
  const [mode, setMode] = useState<Mode>('documents')
  const [form, setForm] = useState(first)
  const [packageId, setPackageId] = useState('start')
  const [selectedDocumentTemplates, setTemplates] = useState(documentPackages[0]!.documents)
  const [customDocuments, setCustomDocuments] = useState<string[]>([])
  const [showsErrors, setShowsErrors] = useState(false)

  const isOpen = useRef(false)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  const backToPackage = (title: string, description?: string) => {
    showToast({ kind: 'error', title, text: description })
    setStep('package')
  }
  const failed = t('toast.generateFailed', 'Failed to generate documents')
  const again = t('toast.again', 'Nothing was lost. Try again in a moment.')
  const generate = useMutation({
    mutationFn: async (id: string) => {
      const told = (await isProfileForAi(workspaceId)) ? profile : {}
      const wish = { templates: selectedDocumentTemplates, custom: customDocuments, ...factsOf(form, told) }
      await callFunction('generate-business-documents', { id, workspace_id: workspaceId, wish })
      return writingEnds(queryClient, id)
    },
    onSuccess: ({ status, pages, folder }) => {
      const changes = newFacts(form, profile)
      if (pages.length > 0 && Object.keys(changes).length > 0) save.mutate({ changes })
      // The card that leads to the setup follows.
      void queryClient.invalidateQueries({ queryKey: ['workspaces'] })
      if (status === 'failed') backToPackage(failed, again)
      else if (pages.length === 0)
        backToPackage(t('toast.noDocuments', 'No documents were generated. Please try again.'))
      else if (isOpen.current) setStep('preview')
      else {
        const open = () => void navigate(`/intelligence/wiki?folder=${folder}`)
        const label = t('toast.open', 'Open them')
        showToast({ title: t('toast.written', 'Your documents are written'), action: { label, onClick: open } })
      }
    },
    onError: async (error) => {
      const { retryable, rawDetail } = await classifyEdgeError(error.cause ?? error)
      backToPackage(failed, retryable ? again : rawDetail)
    },
    meta: { tellsFailure: true },
  })
  const { data: run } = useQuery({
    ...writingQuery(generate.variables),
    enabled: generate.isPending || generate.isSuccess,
  })

  const at = documentWizardSteps.findIndex(({ id }) => id === step)
  const advanceDocumentWizard = () => {
    if (step === 'mode' && mode === 'brain') {
      onClose()
      void navigate('/knowledge/complete-setup')
      return
    }
    const isIncomplete =
      openFields(step, form).length > 0 ||
      (step === 'package' && selectedDocumentTemplates.length + customDocuments.length === 0)
    setShowsErrors(isIncomplete)
    if (isIncomplete) {
      const title = t('toast.completeFields', 'Please complete all required fields to continue')
      showToast({ kind: 'error', title })
      return
    }
    if (step === 'package') generate.mutate(crypto.randomUUID())
    setStep(documentWizardSteps[at + 1]?.id ?? step)
  }
  return {
    step,
    mode,
    setMode,
    form,
    change: (changes: Partial<DocumentWizardForm>) => setForm((before) => ({ ...before, ...changes })),
    packageId,
    choosePackage: (id: string) => {
      setPackageId(id)
      setTemplates(documentPackages.find((one) => one.id === id)?.documents ?? [])
    },
    selectedDocumentTemplates,
    setTemplates,
    customDocuments,
    setCustomDocuments,
    problems: showsErrors ? openFields(step, form) : [],
    run,
    advanceDocumentWizard,
    back: at > 0 && at <= 5 ? () => setStep(documentWizardSteps[at - 1]!.id) : undefined,
  }
}

export type DocumentWizardState = ReturnType<typeof useDocumentWizard>
