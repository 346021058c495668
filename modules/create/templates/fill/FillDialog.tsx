import { comma } from '~/packages/core/languages/comma'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Check, CircleAlert, CircleDashed } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { keptAnswer } from '~/shared/brand/placeholders'
import { useSetPlaceholderValue } from '~/shared/brand/usePlaceholders'
import { WizardBody } from '~/shared/merging/WizardBody'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Progress } from '~/shared/ui/Progress'
import { Skeleton } from '~/shared/ui/Skeleton'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import type { Created, CreationStates } from './createCollection'
import type { ChosenPicture } from '~/modules/brand/services/templateFields/form/PictureChoice'
import { type DraftPlace, type FillDraft, findDraft, keepDraft, newDraft, type TemplateSummary } from './fillData'
import { FillForm } from './FillForm'
import { FillStage, type ShownPage } from './FillStage'
import { useAutoCreateCollection } from './useAutoCreateCollection'
import { type UsedFilling, useFilling, type Wanted } from './useFilling'

type Props = Wanted & {
  templates: TemplateSummary[]
  /** Of the folder that several projects get. */
  collectionName: string
  /** In which a single project lands. */
  folderId?: string
  onClose: () => void
  onCompleted: (created: Pick<Created, 'folderId' | 'projects'>) => void
}

/** Fills in one template or many, with what was typed before, and makes projects of them. */
export function FillDialog(props: Props) {
  const { templates } = props
  const [userId, workspaceId] = [useUserId(), useWorkspaceId()]
  const [place] = useState((): DraftPlace => ({ userId, workspaceId, templateIds: templates.map(({ id }) => id) }))
  const [kept, setKept] = useState<FillDraft>()
  useEffect(() => {
    let isGone = false
    void findDraft(place).then((draft) => !isGone && setKept(draft ?? newDraft(place.templateIds)))
    return () => {
      isGone = true
    }
  }, [place])
  return kept ? <OpenedDialog {...props} place={place} kept={kept} /> : null
}

/** The draft, which stays in this browser until projects were made of it. */
function useDraft(place: DraftPlace, kept: FillDraft) {
  const [draft, setDraft] = useState(kept)
  // A picture that took long to store joins what was typed meanwhile.
  const latest = useRef(kept)
  const change = (step: (before: FillDraft) => Partial<FillDraft>) => {
    latest.current = { ...latest.current, ...step(latest.current) }
    setDraft(latest.current)
    void keepDraft(place, latest.current)
  }
  return {
    draft,
    type: (key: string, value: string | undefined, picture?: ChosenPicture) =>
      change(({ values, pictures }) => ({
        values: { ...values, [key]: value },
        pictures: value && picture ? { ...pictures, [value]: picture } : pictures,
      })),
    leaveOut: (templateId: string, places: number[]) =>
      change(({ leftOut }) => ({ leftOut: { ...leftOut, [templateId]: places } })),
  }
}

/** The elements that a field of the form fills in one template. */
const elementsOf = ({ templates, filling }: UsedFilling, key: string | undefined, templateId: string | undefined) =>
  (templates.find(({ id }) => id === templateId)?.fields ?? [])
    .filter((field) => filling.keyFor(templateId ?? '', field.key) === key)
    .flatMap(({ elementIds }) => elementIds)

/** Where a field is seen: on the open page if it stands there, else on the first one that has it. */
function pageWith(filling: UsedFilling, key: string, open: ShownPage | undefined): ShownPage | undefined {
  const pages = filling.templates.flatMap(({ id: templateId, content }) => {
    const elements = new Set(elementsOf(filling, key, templateId))
    return content.pages.flatMap((page, place) =>
      page.elements.some(({ id }) => elements.has(id)) ? { templateId, place } : [],
    )
  })
  const isOpen = (page: ShownPage) => page.templateId === open?.templateId && page.place === open.place
  return pages.find(isOpen) ?? pages[0]
}

function OpenedDialog(props: Props & { place: DraftPlace; kept: FillDraft }) {
  const { templates, collectionName, isAuto, language, folderId, onClose, onCompleted, place, kept } = props
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const isOnline = useOnline()
  const mayMakeFolders = useModuleAccess().canAccess('assets', 'contribute')
  const { draft, type, leaveOut } = useDraft(place, kept)
  const filling = useFilling(templates, draft, { isAuto, language })
  const [page, setPage] = useState<ShownPage>()
  const [focused, setFocused] = useState<string>()
  const [isChecked, setChecked] = useState(false)
  const keep = useSetPlaceholderValue()
  const author = useAuthor(templates)
  const { create, isCreating, states } = useAutoCreateCollection(onCompleted)
  const shown = page ?? { templateId: filling.templates[0]?.id ?? '', place: 0 }
  const focus = ({ key }: TemplateField) => {
    setFocused(key)
    const next = pageWith(filling, key, shown)
    if (next) setPage(next)
  }
  /** The next template finds what was typed or chosen for a field of the workspace. */
  const keepAnswers = () => {
    for (const field of filling.fields) {
      const [typed, placeholderId] = [draft.values[field.key], filling.keptAs(field)]
      if (typeof typed === 'string' && typed.trim() && placeholderId)
        keep.mutate({
          workspaceId: place.workspaceId,
          placeholderId,
          value: keptAnswer(typed.trim(), draft.pictures[typed]?.name),
        })
    }
  }
  const isMissing = filling.fields.some(filling.isOpen)
  const start = async () => {
    // Whoever presses again wants them as they are.
    if (isMissing && !isChecked) return setChecked(true)
    keepAnswers()
    await create({
      ...place,
      name: collectionName,
      templates: filling.templates,
      filling: filling.filling,
      listingTerms: filling.listingTerms,
      draft,
      folderId,
      hasOwnFolder: templates.length > 1 && mayMakeFolders,
      queryClient,
      onMade(missing) {
        const { folderId: nextFolder, projects } = newDraft(place.templateIds)
        // What is missing keeps its words until it is made.
        void keepDraft(place, missing.length > 0 ? { ...draft, folderId: nextFolder, projects } : undefined)
      },
    })
  }
  const count = filling.templates.length
  const isOne = templates.length === 1
  const title = isOne
    ? t('fill.one', 'Fill in “{{name}}”', { name: templates[0]?.name ?? '' })
    : t('fill.many', 'Fill in {{count}} templates', { count: templates.length })
  const label =
    isMissing && isChecked
      ? t('fill.createAnyway', 'Create anyway')
      : t('fill.create', {
          count,
          defaultValue_one: 'Create project',
          defaultValue_other: 'Create {{count}} projects',
        })
  const note = !isOnline
    ? t('fill.offline', 'Creating waits for a connection. What you typed is kept here.')
    : !isOne && mayMakeFolders
      ? t('fill.inFolder', 'In the new folder “{{name}}”', { name: collectionName })
      : ''
  return (
    <WindowDialog title={title} note={isOne ? undefined : collectionName} onClose={onClose}>
      <WizardBody
        page={
          <FillStage
            templates={filling.templates}
            filling={filling.filling}
            draft={draft}
            shown={shown}
            marked={elementsOf(filling, focused, shown.templateId)}
            onShow={setPage}
            onLeaveOut={leaveOut}
          />
        }
        footer={
          <>
            <output className="me-auto min-w-0 text-xs text-muted-foreground">{note}</output>
            <Button
              variant="primary"
              loading={isCreating}
              disabled={!isOnline || filling.isPending || count === 0}
              onClick={start}
            >
              {label}
            </Button>
          </>
        }
      >
        {isCreating ? (
          <Creating templates={templates} states={states} />
        ) : filling.isPending ? (
          <Skeleton rows={8} />
        ) : (
          <>
            <Problems filling={filling} />
            <FillForm
              filling={filling}
              draft={draft}
              isChecked={isChecked}
              author={author}
              onChange={type}
              onFocus={focus}
            />
          </>
        )}
      </WizardBody>
    </WindowDialog>
  )
}

/** Who made the templates, where it is one person. */
function useAuthor(templates: TemplateSummary[]): string | undefined {
  const authors = new Set(templates.map(({ created_by }) => created_by))
  const [author] = authors.size === 1 ? authors : []
  const { data } = useQuery({ ...profileQuery(author ?? ''), enabled: Boolean(author) })
  return data?.display_name ?? undefined
}

function Problems({ filling: { unread, hasNoListing, readAgain } }: { filling: UsedFilling }) {
  const { t } = useTranslation('templates')
  const names = unread.map(({ name }) => name).join(comma())
  return (
    <>
      {unread.length > 0 && (
        <ErrorState
          size="inline"
          title={t('fill.unread', 'Could not be loaded: {{names}}', { names })}
          onRetry={readAgain}
        />
      )}
      {hasNoListing && (
        <output className="block text-sm text-amber-text">
          {t('fill.noListing', 'The property listing could not be loaded. You can fill in its details yourself.')}
        </output>
      )}
    </>
  )
}

/** The projects as they appear, one after the other. */
function Creating({ templates, states }: { templates: TemplateSummary[]; states: CreationStates }) {
  const { t } = useTranslation('templates')
  const done = Object.values(states).filter((state) => state !== 'making').length
  const title = t('fill.creating', 'Creating your projects')
  return (
    <div className="grid gap-4">
      <h3 className="heading text-lg">{title}</h3>
      <Progress label={title} value={done / templates.length} />
      <ul className="grid gap-2.5">
        {templates.map(({ id, name }) => {
          const state = states[id]
          return (
            <li key={id} className="flex min-w-0 items-center gap-2 text-sm">
              {state === 'made' ? (
                <Check size={16} aria-hidden className="text-green-text" />
              ) : state === 'failed' ? (
                <CircleAlert size={16} aria-hidden className="text-red-text" />
              ) : state === 'making' ? (
                <Progress variant="ring" label={t('fill.makingOne', 'Creating {{name}}', { name })} />
              ) : (
                <CircleDashed size={16} aria-hidden className="text-subtle-foreground" />
              )}
              <span className="truncate">{name}</span>
              {state === 'failed' && (
                <span className="ms-auto shrink-0 text-xs text-red-text">{t('fill.notMade', 'Not created')}</span>
              )}
            </li>
          )
        })}
      </ul>
    </div>
  )
}
