/*
 * Shows one automation as a column of steps, with the settings of the opened step beside it or in
 * a sheet on narrow screens. The nodes live in a draft, and each edit passes through changeNodes;
 * fields, entity and problems are worked out from the nodes on each render and so follow every
 * edit. One builder object carries these and the edit operations down to the steps. Of the opened
 * and the dragged step only the ids are kept here. The draft reaches the server through store,
 * while the switch can also change the active flag alone.
 */
import { DragDropProvider, DragOverlay, PointerSensor, useDragDropMonitor } from '@dnd-kit/react'
import { Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { guardedEntity } from '~/packages/core/automations/catalogueItems'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Sheet } from '~/shared/ui/Sheet'
import { Switch } from '~/shared/ui/Switch'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { automationsAddress, type Automation, type AutomationDraft } from './automationsData'
import { changeNode, copyNode, findNode, insertNode, moveNode, placeOf, removeNode } from './lanes'
import { MissingLine } from './MissingLine'
import { problemsOf } from './problems'
import { RunList } from './RunList'
import { StepFace } from './StepCard'
import { StepColumn, type Builder } from './StepColumn'
import { StepSettings } from './StepSettings'
import { PausedNotice } from './PausedNotice'
import { StoppedNotice } from './StoppedNotice'
import { TriggerChoice } from './TriggerChoice'
import { useAutomationChanges } from './useAutomationChanges'
import { useAutomationDraft } from './useAutomationDraft'
import { useStepWords } from './useStepWords'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'

/**
 * Takes either a saved automation or a draft for a new one, never both. Whether saved is there
 * decides about the tabs, the switch and the menu for deleting.
 */
type Props = { catalogue: WorkflowCatalogue; path: ReactNode } & (
  | { saved: Automation; draft?: undefined }
  | { saved?: undefined; draft: AutomationDraft }
)

/** Builds an automation from top to bottom. Nothing is stored before it is saved. */
export function AutomationBuilder({ saved, draft: given, catalogue, path }: Props) {
  const { t } = useTranslation('automations')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const { change, remove } = useAutomationChanges()
  const words = useStepWords(catalogue)
  const { id, draft, isSaving, store, nameProblem, rename, changeNodes, follow, discard, ...state } =
    useAutomationDraft(saved, given)
  // Without the right to edit nothing counts as changed, so the save bar is not told of changes
  // that could not be stored.
  const isChanged = canEdit && state.isChanged
  // An id and not the node: edits replace nodes, and a node kept here would soon be out of date.
  const [openId, setOpenId] = useState<string>()
  const [movedId, setMovedId] = useState<string>()

  const { nodes } = draft
  const fields = catalogue.fieldsOf(nodes)
  // The first node is the trigger, and its catalogue item says what kind of record the automation
  // is about. Before a trigger is chosen this is undefined.
  const entity = catalogue.find(nodes[0]?.category)?.entity_type
  const problems = problemsOf(nodes, catalogue)
  // Guards the switch and goes along with each store. An automation with problems can be saved,
  // but not switched on from here.
  const isWhole = problems.length === 0
  const isActive = saved?.is_active ?? false
  // The address may ask for the runs, but an automation that is not saved has none, so it stays on
  // its steps.
  const tab = saved && params.get('tab') === 'runs' ? 'runs' : 'steps'

  const erase = async () => {
    const isSure = await askToConfirm({
      title: t('deleteOne', 'Delete “{{name}}”?', { name: draft.name }),
      text: t('deleteText', 'It will no longer run. What it did stays in the list of runs.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    // The way back to the list is taken only once the deletion has succeeded; after a failure the
    // builder stays open with its draft.
    if (isSure) remove.mutate(id, { onSuccess: () => void navigate(automationsAddress) })
  }

  // Adds a node and opens it at once, so its settings can be filled in. The place counts within
  // the lane, not over the whole automation.
  const insert = (laneId: string, place: number, node: WorkflowNode) => {
    changeNodes((before) => insertNode(before, laneId, place, node))
    setOpenId(node.id)
  }
  // Everything the columns and cards need, made anew on each render. A guard automation takes its
  // trigger and one more step: with two nodes at the top level canAdd turns false. For other
  // entities the right to edit is enough.
  const builder: Builder = {
    catalogue,
    words,
    fields,
    entity,
    problems,
    openId,
    canEdit,
    canAdd: canEdit && !(entity === guardedEntity && nodes.length > 1),
    isMoving: movedId !== undefined,
    open: setOpenId,
    insert,
    // Works on the nodes that changeNodes passes in, not on those of this render, so it builds on
    // edits made in between.
    move: (nodeId, laneId, place) => changeNodes((before) => moveNode(before, nodeId, laneId, place)),
    copy(node) {
      // The copy goes right below its original in the same lane: a step at place 2 gets its copy
      // at place 3. If the step is no longer found, nothing is added.
      const at = placeOf(nodes, node.id)
      if (at) insert(at.laneId, at.place + 1, copyNode(node))
    },
    remove(nodeId) {
      changeNodes((before) => removeNode(before, nodeId))
      // Closes the settings whichever step was removed, so they cannot stay open for a step that
      // is gone or lay in a lane that went with it.
      setOpenId(undefined)
    },
  }
  // Looked up from the id on each render, so the settings show the node as it is after the latest
  // edit.
  const opened = findNode(nodes, openId)
  const moved = findNode(nodes, movedId)
  // Made once and placed either in the side panel or in the sheet. The key starts the settings
  // afresh when another step is opened, so nothing typed for one step carries over. A lane id
  // ending in "/each" marks steps that run once for each item of a loop, and isRepeated looks only
  // at the lane the step lies in directly.
  const settings = opened && (
    <StepSettings
      key={opened.id}
      node={opened}
      fields={fields}
      isRepeated={placeOf(nodes, opened.id)?.laneId.endsWith('/each') === true}
      entity={entity}
      catalogue={catalogue}
      disabled={!canEdit}
      onChange={(node) => changeNodes((before) => changeNode(before, node.id, () => node))}
    />
  )
  // While the name field is empty the saved name stands in, and a new automation gets a general
  // title.
  const title = draft.name || (saved ? saved.name : t('new', 'New Automation'))

  return (
    <div className="flex min-h-0 min-w-0 flex-1">
      <Page
        title={title}
        path={path}
        actions={
          saved && (
            <>
              <Switch
                label={isActive ? t('on', 'On') : t('off', 'Off')}
                value={isActive}
                disabled={!canEdit || isSaving || change.isPending || (!isActive && !isWhole)}
                onChange={(next) => {
                  // Switching on with unsaved edits stores them in the same go, so that what
                  // starts running is what is on the screen. In the other cases only the flag is
                  // sent: switching off leaves unsaved edits in the draft. On success follow is
                  // called to bring the draft in line with the answer.
                  if (next && isChanged) void store(true, isWhole)
                  else change.mutate({ id, is_active: next }, { onSuccess: follow })
                }}
              />
              {canEdit && (
                <MoreMenu
                  entries={[
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      // The promise is dropped on purpose with void, as the menu has nothing to
                      // wait for.
                      onSelect: () => void erase(),
                    },
                  ]}
                />
              )}
            </>
          )
        }
      >
        <div className="mx-auto max-w-read">
          {saved && (
            <Tabs
              label={title}
              tabs={[
                { value: 'steps', label: t('steps', 'Steps') },
                { value: 'runs', label: t('runs', 'Runs') },
              ]}
              value={tab}
              onChange={(next) => setParams(next === 'runs' ? { tab: next } : {}, { replace: true })}
            />
          )}
          {tab === 'runs' ? (
            <RunList automationId={id} catalogue={catalogue} />
          ) : (
            <div className="grid gap-5 pt-4">
              <PausedNotice />
              {saved?.stopped_reason && <StoppedNotice reason={saved.stopped_reason} />}
              {canEdit && (
                <>
                  <TextField
                    required
                    label={t('name', 'Name')}
                    value={draft.name}
                    onChange={rename}
                    problem={nameProblem}
                  />
                  <MissingLine problems={problems} isOn={isActive} onOpen={setOpenId} />
                </>
              )}
              {nodes.length === 0 ? (
                canEdit && (
                  <TriggerChoice
                    groups={catalogue.triggerGroups}
                    onChoose={(node) => {
                      // The trigger becomes the whole list, as this choice is shown only while
                      // there are no nodes. From then on the column of steps takes its place.
                      changeNodes(() => [node])
                      setOpenId(node.id)
                    }}
                  />
                )
              ) : (
                <DragDropProvider sensors={[PointerSensor]} plugins={(usual) => usual.slice(1)}>
                  <StepMoves
                    onBegin={setMovedId}
                    onEnd={(nodeId, target) => {
                      // Done for a cancelled drag as well; otherwise the overlay would stay and
                      // isMoving would remain true.
                      setMovedId(undefined)
                      if (target) builder.move(nodeId, target.laneId, target.place)
                    }}
                  />
                  <StepColumn builder={builder} lane={nodes} />
                  <DragOverlay dropAnimation={null}>
                    {moved && (
                      <div className="flex rotate-[1.5deg] cursor-grabbing items-center gap-3 rounded-lg border bg-card px-3 py-2.5 shadow-lg">
                        <StepFace builder={builder} node={moved} />
                      </div>
                    )}
                  </DragOverlay>
                </DragDropProvider>
              )}
            </div>
          )}
          <SaveBar
            part=""
            isChanged={isChanged}
            loading={isSaving}
            onDiscard={() => {
              // A step added since the last save is gone after this, so its settings are closed
              // along with it.
              discard()
              setOpenId(undefined)
            }}
            onSave={() => void store(isActive, isWhole)}
          />
        </div>
      </Page>
      {tab === 'steps' && nodes.length > 0 && hasSide && (
        <aside
          aria-label={t('settings', 'Settings of the step')}
          className="flex w-panel shrink-0 flex-col overflow-y-auto border-s bg-background p-5"
        >
          {opened ? (
            <>
              <h2 className="heading mb-4 text-lg">{words.describe(opened, fields).title}</h2>
              {settings}
            </>
          ) : (
            <p className="text-sm text-muted-foreground">{t('settingsUse', 'Choose a step to see its settings')}</p>
          )}
        </aside>
      )}
      {tab === 'steps' && settings && !hasSide && (
        <Sheet title={words.describe(opened, fields).title} onClose={() => setOpenId(undefined)}>
          <div className="p-4">{settings}</div>
        </Sheet>
      )}
    </div>
  )
}

/**
 * What a drop place must carry as its data: the lane and the position in it at which the step is
 * put.
 */
type Target = { laneId: string; place: number }
type MovesProps = { onBegin: (nodeId: string) => void; onEnd: (nodeId: string, target: Target | undefined) => void }

/** The handlers of the provider itself would draw each step as something that can wait. */
function StepMoves({ onBegin, onEnd }: MovesProps) {
  // The hook listens to the provider above it, which is why this is a component of its own inside
  // DragDropProvider and not a call in the builder.
  useDragDropMonitor({
    onDragStart: ({ operation }) => onBegin(String(operation.source?.id)),
    onDragEnd: ({ operation, canceled }) => {
      // A cancelled drag and a drop beside all places both give undefined, and the step stays
      // where it was. The cast checks nothing at run time, so drop places have to set data in the
      // shape of Target.
      const target = canceled ? undefined : (operation.target?.data as Target | undefined)
      onEnd(String(operation.source?.id), target)
    },
  })
  return null
}
