import { useQuery } from '@tanstack/react-query'
import { Building2, Check, House, LayoutGrid } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceTemplateCollections } from '~/shared/drawing/templates/templateCollections'
import { MergeStepIndicator } from '~/shared/merging/MergeStepIndicator'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { QueryView } from '~/shared/ui/QueryView'
import { managedWorkspacesQuery, workspaceCategoriesQuery } from './manageData'

export type TemplateTarget = { workspaceId: string; id: string; name: string }
type Step = 'workspace' | 'category' | 'collection'

type Props = {
  title: string
  /** "Move" */
  act: string
  /** Also into other workspaces, of those who belong to several. */
  isAnywhere?: boolean
  /** Where the templates are already. */
  placeId?: string
  loading?: boolean
  onChoose: (target: TemplateTarget) => void
  onClose: () => void
}

/** Leads to a collection in steps: perhaps the workspace, then the category, then the collection. */
export function TargetDialog({ title, act, isAnywhere, placeId, loading, onChoose, onClose }: Props) {
  const { t } = useTranslation('templates')
  const { workspaces } = useCurrentWorkspace()
  const own = useWorkspaceId()
  const hasSeveral = isAnywhere === true && workspaces.length > 1
  const [workspaceId, setWorkspaceId] = useState(own)
  const [category, setCategory] = useState<string | null>()
  const [target, setTarget] = useState<TemplateTarget>()
  const [step, setStep] = useState<Step>(hasSeveral ? 'workspace' : 'category')
  const managed = useQuery({ ...managedWorkspacesQuery, enabled: hasSeveral })
  const categories = useQuery(workspaceCategoriesQuery(workspaceId))
  const collections = useWorkspaceTemplateCollections(workspaceId)
  const here = (collections.data ?? []).filter(({ category_id }) => category_id === (category ?? null))

  const chooseWorkspace = (id: string) => {
    setWorkspaceId(id)
    setCategory(undefined)
    setTarget(undefined)
    setStep('category')
  }
  const chooseCategory = (id: string | null) => {
    setCategory(id)
    setTarget(undefined)
    setStep('collection')
  }
  const parts: Record<Step, ReactNode> = {
    workspace: (
      <QueryView query={managed} size="panel" errorTitle={t('noWorkspaces', 'The workspaces could not be loaded')}>
        {(ids) => (
          <div className="grid gap-2">
            {workspaces
              .filter(({ id }) => ids.includes(id))
              .map(({ id, name }) => (
                <Choice key={id} icon={Building2} isChosen={id === workspaceId} onChoose={() => chooseWorkspace(id)}>
                  {name}
                </Choice>
              ))}
          </div>
        )}
      </QueryView>
    ),
    category: (
      <QueryView query={categories} size="panel" errorTitle={t('noCategories', 'The categories could not be loaded')}>
        {(rows) => (
          <FolderChoice
            folders={rows}
            top={{ name: t('noCategory', 'No category'), icon: House }}
            chosen={category}
            onChoose={chooseCategory}
          />
        )}
      </QueryView>
    ),
    collection: (
      <QueryView
        query={collections}
        size="panel"
        errorTitle={t('noCollections', 'The collections could not be loaded')}
      >
        {() =>
          here.length === 0 ? (
            <p className="py-8 text-center text-sm text-muted-foreground">
              {t('noCollectionsInSection', 'No collections in this section')}
            </p>
          ) : (
            <div className="grid gap-2">
              {here.map(({ id, name }) => (
                <Choice
                  key={id}
                  icon={LayoutGrid}
                  isChosen={id === target?.id}
                  isHere={id === placeId}
                  onChoose={() => setTarget({ workspaceId, id, name })}
                >
                  {name}
                </Choice>
              ))}
            </div>
          )
        }
      </QueryView>
    ),
  }
  const steps = [
    ...(hasSeveral ? [{ id: 'workspace', label: t('stepWorkspace', 'Workspace'), done: step !== 'workspace' }] : []),
    { id: 'category', label: t('category', 'Category'), done: category !== undefined },
    { id: 'collection', label: t('stepCollection', 'Collection'), done: target !== undefined },
  ]
  return (
    <Dialog
      size="sm"
      title={title}
      onClose={onClose}
      action={{ label: act, loading, disabled: !target, onClick: () => target && onChoose(target) }}
    >
      <MergeStepIndicator steps={steps} currentStep={step} onStep={(id) => id in parts && setStep(id as Step)} />
      <div className="mt-2 min-h-48">{parts[step]}</div>
    </Dialog>
  )
}

type ChoiceProps = {
  icon: typeof Building2
  isChosen: boolean
  /** It is there already. */
  isHere?: boolean
  onChoose: () => void
  children: string
}

function Choice({ icon: Icon, isChosen, isHere, onChoose, children }: ChoiceProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      disabled={isHere}
      onClick={onChoose}
      className={classes(
        'flex h-11 items-center gap-2.5 rounded-md border px-3 text-start text-sm font-medium',
        isChosen ? 'border-primary bg-primary-soft text-primary-text' : 'enabled:hover:bg-hover disabled:opacity-50',
      )}
    >
      <Icon size={16} aria-hidden className="shrink-0 text-subtle-foreground" />
      <span className="min-w-0 flex-1 truncate">{children}</span>
      {isChosen && <Check size={16} aria-hidden />}
    </button>
  )
}
