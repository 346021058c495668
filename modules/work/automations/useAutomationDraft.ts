import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nodesOf, type WorkflowNode } from '~/packages/core/automations/workflowNode'
import { showFailure } from '~/shared/notices/showFailure'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { Automation, AutomationDraft } from './automationsData'
import { SavedMeanwhile, useAutomationChanges } from './useAutomationChanges'

const emptyDraft: AutomationDraft = { name: '', nodes: [] }
const draftOf = (saved: Automation | undefined): AutomationDraft =>
  saved ? { name: saved.name, nodes: nodesOf(saved.steps) } : emptyDraft
const isSame = (one: AutomationDraft, other: AutomationDraft) =>
  one.name === other.name && JSON.stringify(one.nodes) === JSON.stringify(other.nodes)

/** An automation as it is being changed. Nothing is stored before it is saved. */
export function useAutomationDraft(saved: Automation | undefined, given: AutomationDraft = emptyDraft) {
  const { t } = useTranslation('automations')
  const { save } = useAutomationChanges()
  const [id] = useState(() => saved?.id ?? crypto.randomUUID())
  /** What the person began with: while they work, a colleague may save something else. */
  const [base, setBase] = useState(saved)
  const [draft, setDraft] = useState(() => (saved ? draftOf(saved) : given))
  const isChanged = !isSame(draft, draftOf(base))
  const [isTried, setTried] = useState(false)
  // Without changes of one's own the page follows those of others.
  if (saved && saved !== base && !isChanged && !save.isPending) {
    setBase(saved)
    setDraft(draftOf(saved))
  }

  /** `seen` is what may be saved over; null for whatever a colleague has made of it. */
  async function store(isActive: boolean, isWhole: boolean, seen = base?.updated_at ?? null): Promise<void> {
    setTried(true)
    if (!draft.name.trim()) return
    if (isActive && !isWhole) {
      return showToast({
        kind: 'error',
        title: t('unfinishedOn', 'Something is still missing'),
        text: t('unfinishedOnText', 'Finish it, or switch it off before you save'),
      })
    }
    try {
      // Whoever saves steps does not switch on again what a colleague has switched off meanwhile.
      const isSwitched = isActive !== base?.is_active
      const stored = await save.mutateAsync({
        id,
        draft,
        isActive: isSwitched ? isActive : undefined,
        seen,
        isNew: !saved,
      })
      if (!saved) return
      setBase(stored)
      // What was typed since stays.
      setDraft((now) => (now === draft ? draftOf(stored) : now))
    } catch (error) {
      if (!(error instanceof SavedMeanwhile)) {
        return showFailure(error, t('notSaved', 'The automation could not be saved'))
      }
      const isSure = await askToConfirm({
        title: t('meanwhile', 'A colleague has saved this automation in the meantime'),
        text: t('meanwhileText', 'Save yours over it, or cancel and discard your changes to see theirs.'),
        action: t('saveOver', 'Save mine'),
      })
      if (isSure) await store(isActive, isWhole, null)
    }
  }

  return {
    id,
    draft,
    isChanged,
    isSaving: save.isPending,
    store,
    nameProblem: isTried && !draft.name.trim() ? t('nameFirst', 'Give the automation a name') : undefined,
    rename: (name: string) => setDraft((before) => ({ ...before, name })),
    changeNodes: (change: (nodes: WorkflowNode[]) => WorkflowNode[]) =>
      setDraft((before) => ({ ...before, nodes: change(before.nodes) })),
    /** The person has changed something else of it, which is no reason to ask before the next saving. */
    follow: (switched: Pick<Automation, 'is_active' | 'updated_at'>) =>
      setBase((before) => before && { ...before, ...switched }),
    discard() {
      setBase(saved)
      setDraft(draftOf(saved))
    },
  }
}
