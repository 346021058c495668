/*
 * Runs the page on which a sequence is written, from the first edit to activation. Edits gather in
 * a local draft laid over the stored sequence, or over a given beginning when nothing is stored
 * yet. Storing validates the draft, asks before an activation, saves, and only then drops the
 * draft. A problem found on the way is kept in state, shown in a toast and, where it belongs to a
 * mail, answered by opening that mail with the cursor in the right field.
 */
import { showFailure } from '~/shared/notices/showFailure'
import { decodeText } from '~/packages/core/files/decodeText'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { withFile } from '~/modules/marketing/campaigns/composer/mailBody'
import { useUnknownWords } from '~/modules/marketing/campaigns/composer/useUnknownWords'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { closeToast, showToast } from '~/shared/ui/showToast'
import type { DraftedSequence } from './draftSequence'
import {
  delayOf,
  sequenceAddress,
  sequenceStatus,
  validateSequence,
  unknownIn,
  type Lack,
  type Sequence,
  type SequenceProblem,
  type SequenceStatus,
  type Step,
} from './sequences'
import { countListed, sequenceOf, type StoredSequence } from './sequencesData'
import { useSaveSequence } from './useSaveSequence'
import { useSequenceWords } from './useSequenceWords'

/**
 * Fixed ids let a later message replace or close the earlier one of its kind.
 */
const problemToast = 'sequence problem'
const fileToast = 'sequence file'

/** Puts the cursor where something is missing, once that field is there. */
function focusField(field: Lack['field'], tries = 60) {
  // The field is found through the page and not a ref, because the mail that holds it may not be
  // drawn yet.
  const box = document.querySelector(`[data-field="${field}"]`)
  const found = box?.querySelector<HTMLElement>('input, [contenteditable="true"]')
  // Tries again on each frame, at most 60 times, which is about a second on a common screen, and
  // then gives up quietly.
  if (found) found.focus()
  else if (tries > 0) requestAnimationFrame(() => focusField(field, tries - 1))
}

/**
 * One of the two has to be given, since the draft is built on whichever is there.
 */
type Source = { stored?: StoredSequence; beginning?: Sequence }

/** What is changed in a sequence before it is saved, and which of its mails is open. */
function useSequenceDraft({ stored, beginning }: Source) {
  // Keeps the beginning of the first render. A parent that builds a new one each time would
  // otherwise swap the mails and their ids under the person writing.
  const [first] = useState(beginning)
  const base = stored ? sequenceOf(stored) : first!
  /** What was changed here, and from which revision. */
  const [draft, setDraft] = useState<{ sequence: Sequence; revision: number }>()
  // A new sequence opens its first mail at once, while a stored one starts with none open.
  const [chosen, setChosen] = useState<string | undefined>(stored ? undefined : base.steps[0]?.id)
  // Builds on the latest draft, so several edits in a row add up. The revision is fixed by the
  // first edit: if 7 was loaded and a refresh brings 8, the draft is still sent with 7, the state
  // it was really based on.
  const edit = (next: (sequence: Sequence) => Sequence) =>
    setDraft((before) => ({
      sequence: next(before?.sequence ?? base),
      revision: before?.revision ?? stored?.revision ?? 0,
    }))
  return {
    sequence: draft?.sequence ?? base,
    revision: draft?.revision ?? stored?.revision ?? 0,
    isChanged: draft !== undefined,
    edit,
    // Finds the mail by id and not by place, so a change still lands on the right one after the
    // mails were reordered.
    changeStep: (id: string, next: (step: Step) => Step) =>
      edit((before) => ({ ...before, steps: before.steps.map((one) => (one.id === id ? next(one) : one)) })),
    discard: () => setDraft(undefined),
    chosen,
    setChosen,
  }
}

/** All that can be done with a sequence on its page. */
export function useSequenceBuilder({ stored, beginning }: Source) {
  const { t } = useTranslation('sequences')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const words = useSequenceWords()
  // Chosen once for the life of the page, so a second attempt after a failed save uses the same id
  // as the first.
  const [id] = useState(() => stored?.id ?? crypto.randomUUID())
  const draft = useSequenceDraft({ stored, beginning })
  const { sequence, revision, edit, discard, setChosen } = draft
  const [problem, setProblem] = useState<SequenceProblem>()
  const { save, pause, isSaving } = useSaveSequence(id)
  // A status this code does not know is treated as a draft.
  const status = sequenceStatus(stored?.status ?? 'draft') ?? 'draft'
  const confirmActivation = useActivationQuestion(status)
  // The people tab exists only for a stored sequence, and any other value in the address shows the
  // mails.
  const tab: 'people' | 'mails' = stored && params.get('tab') === 'people' ? 'people' : 'mails'
  const setTab = (next: 'people' | 'mails') => setParams(next === 'people' ? { tab: next } : {}, { replace: true })

  // Runs before every edit, since a reported problem may no longer hold once something was
  // changed.
  const forgetProblem = () => {
    setProblem(undefined)
    closeToast(problemToast)
  }
  const change = (changes: Partial<Sequence>) => {
    forgetProblem()
    edit((before) => ({ ...before, ...changes }))
  }
  const changeStep: typeof draft.changeStep = (...changed) => {
    forgetProblem()
    draft.changeStep(...changed)
  }
  /** A new mail is written at once, and whoever chooses one by the keyboard goes on there. */
  const choose = (stepId: string, isWriting = false) => {
    setChosen(stepId)
    if (isWriting) requestAnimationFrame(() => focusField('subject'))
  }
  const openStep = (lack: Lack) => {
    // The fields exist only on the mails tab, so it has to be shown before the cursor can be
    // placed.
    if (tab !== 'mails') setTab('mails')
    setChosen(sequence.steps[lack.at]?.id)
    requestAnimationFrame(() => focusField(lack.field))
  }
  const tellProblem = (found: SequenceProblem) => {
    setProblem(found)
    // Only problems that belong to one mail carry a place. The others just show the mails tab, and
    // their toast gets no button.
    const lack = 'at' in found ? found : undefined
    if (lack) openStep(lack)
    else if (tab !== 'mails') setTab('mails')
    const action = lack && { label: t('builder.openStep', 'Open step'), onClick: () => openStep(lack) }
    showToast({ id: problemToast, kind: 'error', title: words.problem(found), action })
  }
  const store = async (target: SequenceStatus): Promise<void> => {
    const found = validateSequence(sequence, target)
    if (found) return tellProblem(found)
    closeToast(problemToast)
    // Asks only when the sequence is about to begin. Saving one that is already active goes
    // straight through, and a refusal leaves the draft as it was.
    if (target === 'active' && status !== 'active' && !(await confirmActivation(sequence))) return undefined
    // After a failed save the draft stays, so nothing written is lost and it can be tried again.
    if (!(await save({ sequence, revision, status: target }))) return undefined
    discard()
    // The question about leaving has to be gone first.
    if (!stored) setTimeout(() => void navigate(sequenceAddress(id), { replace: true }))
    return undefined
  }

  // Replaces all mails by the drafted ones but keeps a name and description that were already
  // filled in. Ids are reused by place: with 2 mails before and 4 drafted, the first two keep
  // theirs and the others get new ones.
  const takeDraft = (drafted: DraftedSequence) => {
    const before = sequence
    // Whoever got the first one goes on with the second.
    const steps = drafted.steps.map(({ delayMinutes, ...mail }, at) => ({
      id: before.steps[at]?.id ?? crypto.randomUUID(),
      ...mail,
      ...delayOf(delayMinutes),
      bodyFormat: 'text' as const,
      jsonContent: null,
    }))
    const { name, description } = sequence
    change({ name: name || drafted.name, description: description || drafted.description, steps })
    setChosen(steps[0]?.id)
    // Undo looks at whether there were changes before the draft was taken. If so, they are written
    // back, and if not, the draft is dropped, so the page does not count as changed.
    showToast({
      title: t('builder.aiDone', 'Draft steps ready — review and edit before activating.'),
      action: { label: t('common:undo', 'Undo'), onClick: () => (draft.isChanged ? change(before) : discard()) },
      duration: 20_000,
    })
  }
  // Takes only the first of the dropped files, and does nothing when there is none.
  const takeFile = async (stepId: string, [file]: File[]) => {
    if (!file) return
    if (!/\.html?$/i.test(file.name)) {
      showToast({
        id: fileToast,
        kind: 'error',
        title: t('builder.importBadFile', 'Please drop an HTML file (.html).'),
      })
      return
    }
    closeToast(fileToast)
    let html: string
    try {
      // Reading may fail, so the mail is touched only after the whole text is there.
      html = decodeText(await file.arrayBuffer())
    } catch (error) {
      return showFailure(error, t('common:import.unreadable', 'This file could not be read'))
    }
    changeStep(stepId, (one) => withFile(one, html))
    setChosen(stepId)
    showToast({ title: t('builder.importDone', 'Imported "{{file}}" as this step\'s email.', { file: file.name }) })
  }
  return {
    ...draft,
    choose,
    change,
    changeStep,
    problem,
    status,
    tab,
    setTab,
    store,
    pause,
    isSaving,
    takeDraft,
    takeFile,
  }
}

/** Says whom a sequence will reach, before it begins. */
function useActivationQuestion(status: SequenceStatus) {
  const { t } = useTranslation('sequences')
  const unknownWords = useUnknownWords()
  const workspaceId = useWorkspaceId()
  const { segments } = useContactSegments()
  const { number } = useSequenceWords()
  return async (sequence: Sequence) => {
    const { name, list, trigger } = sequence
    // Worked out when the question is asked, from the sequence as it stands then, unsaved changes
    // included.
    const unknown = unknownIn(sequence)
    const segment = segments.find(({ id }) => id === list)
    // A list kept by conditions is counted afresh, while others carry their number with them.
    // Without a list, or with a count of 0, the sentence about those already there is left out.
    const count = segment?.is_dynamic ? await countListed(workspaceId, segment.id) : segment?.contact_count
    const reach =
      trigger === 'manual'
        ? t('reachByHand', 'Only people you add by hand get these emails.')
        : segment && count
          ? t('reach', {
              defaultValue_one:
                'It reaches people who are added to {{name}} from now on. The one already there gets nothing.',
              defaultValue_other:
                'It reaches people who are added to {{name}} from now on. The {{number}} already there get nothing.',
              name: segment.name,
              count,
              number: number(count),
            })
          : t('reachEmpty', 'It reaches people who are added to {{name}} from now on.', { name: segment?.name })
    // Only a paused sequence can have people waiting in the middle of it.
    const goesOn =
      status === 'paused' ? ` ${t('goesOn', 'People who were in the middle of it continue where they stopped.')}` : ''
    return askToConfirm({
      title: t('activateTitle', 'Activate {{name}}?', { name }),
      text: reach + goesOn + (unknown.length > 0 ? ` ${unknownWords(unknown)}` : ''),
      action: t('activate', 'Activate'),
      danger: false,
    })
  }
}
