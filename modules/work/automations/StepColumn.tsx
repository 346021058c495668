/*
 * Lays out a lane of steps as a column and nests a further column for each branch of a step.
 * `StepColumn` draws a `StepCard` and the `Branches` of each node, and `Branches` calls
 * `StepColumn` again with the lane of the branch, so the depth follows the data. Between the cards
 * lie gaps, which take new steps and dragged ones. The same `builder` is passed all the way down,
 * and a lane id with a place tells it where a change belongs.
 */
import { useDroppable } from '@dnd-kit/react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import type { Lane, WorkflowNode } from '~/packages/core/automations/workflowNode'
import { classes } from '~/shared/ui/classes'
import { AddStep } from './AddStep'
import { branchesOf, mainLane, type Branch } from './lanes'
import type { Problem } from './problems'
import { StepCard } from './StepCard'
import type { WorkflowCatalogue } from './useWorkflowCatalogue'
import type { StepWords } from './useStepWords'
import { useValueName } from './useValueOptions'

/**
 * What all cards, gaps and branches of one automation share. The components here only read it and
 * call its functions; they change no lane themselves.
 */
export type Builder = {
  catalogue: WorkflowCatalogue
  words: StepWords
  fields: ContextField[]
  entity: string | null | undefined
  problems: Problem[]
  /**
   * One id for all lanes, so at most one step is open at a time.
   */
  openId: string | undefined
  canEdit: boolean
  /** What guards an act has one step. */
  canAdd: boolean
  /** While a step is dragged, the places show where it can go. */
  isMoving: boolean
  open: (id: string | undefined) => void
  insert: (laneId: string, place: number, node: WorkflowNode) => void
  /**
   * `place` is the number of a gap, counted while the step still stands in its old position.
   */
  move: (id: string, laneId: string, place: number) => void
  copy: (node: WorkflowNode) => void
  remove: (id: string) => void
}

type Props = { builder: Builder; lane: Lane; laneId?: string }

/** Steps from top to bottom, each with its branches side by side below it. */
export function StepColumn({ builder, lane, laneId = mainLane }: Props) {
  // The main lane has no gap above its first step, so nothing can be put before the trigger. Three
  // steps there have gaps 1, 2 and 3; in a branch they have 0, 1, 2 and 3. An empty lane still has
  // its end gap at 0.
  const isMain = laneId === mainLane
  return (
    <ol className="flex min-w-0 flex-col items-stretch">
      {lane.map((node, index) => (
        <li key={node.id} className="flex flex-col items-stretch">
          {(index > 0 || !isMain) && <Gap builder={builder} laneId={laneId} place={index} />}
          <StepCard builder={builder} node={node} laneId={laneId} place={index} isLast={index === lane.length - 1} />
          <Branches builder={builder} node={node} />
        </li>
      ))}
      <li>
        <Gap builder={builder} laneId={laneId} place={lane.length} isEnd />
      </li>
    </ol>
  )
}

type GapProps = { builder: Builder; laneId: string; place: number; isEnd?: boolean }

/** Between two steps: a new one begins here, and one that is dragged lands here. */
function Gap({ builder, laneId, place, isEnd }: GapProps) {
  // The lane id is part of the id because places repeat from lane to lane. `data` carries both
  // parts separately, so the id need not be taken apart after a drop.
  const { ref, isDropTarget } = useDroppable({ id: `${laneId} ${place}`, data: { laneId, place } })
  // The two exclude each other on screen: during a drag the button to add gives way to the landing
  // line. An end gap where nothing can be added also loses its connecting stroke.
  const { canAdd, isMoving } = builder
  return (
    <div ref={ref} className="relative flex h-9 items-center justify-center">
      {!(isEnd && !canAdd) && (
        <span aria-hidden className={classes('w-px bg-border', isEnd ? 'mb-auto h-2' : 'h-full')} />
      )}
      {isMoving && (
        <span
          aria-hidden
          className={classes(
            'absolute inset-x-2 h-1 rounded-full',
            isDropTarget ? 'bg-primary' : 'border border-dashed border-input',
          )}
        />
      )}
      {canAdd && !isMoving && (
        <span className="absolute">
          <AddStep builder={builder} onAdd={(node) => builder.insert(laneId, place, node)} />
        </span>
      )}
    </div>
  )
}

function Branches({ builder, node }: { builder: Builder; node: WorkflowNode }) {
  const { t } = useTranslation('automations')
  const valueName = useValueName()
  const branches = branchesOf(node)
  // This ends the nesting: a step without branches draws no further column.
  if (branches.length === 0) return null
  const names: Record<Branch['kind'], string> = {
    true: t('branch.true', 'If it fits'),
    false: t('branch.false', 'Otherwise'),
    case: t('branch.case', 'No value yet'),
    else: t('branch.else', 'Anything else'),
    side: t('branch.side', 'Meanwhile'),
    each: t('branch.each', 'Each time'),
  }
  // The field that the step branches on, needed to turn a stored value into a name people know.
  const field = builder.fields.find(({ key }) => key === node.config.field)
  // A named value comes first. `||` lets an empty name fall back too, so a `case` whose value
  // yields no name reads “No value yet”.
  const nameOf = (kind: Branch['kind'], value: string | undefined) => valueName(field, value) || names[kind]
  // The id of the branch becomes the lane id of the nested column, so steps added or dropped there
  // go into that branch.
  return (
    <div className="-mx-1 mt-2 flex items-start gap-3 px-1 pt-1 pb-1 max-md:flex-col max-md:items-stretch md:overflow-x-auto">
      {branches.map(({ id, kind, value, lane }) => (
        <section
          key={id}
          aria-label={nameOf(kind, value)}
          className="min-w-0 flex-1 rounded-lg border border-dashed border-input/70 px-2 pt-2 md:min-w-48"
        >
          <p aria-hidden className="truncate text-center text-xs font-medium text-muted-foreground">
            {nameOf(kind, value)}
          </p>
          <StepColumn builder={builder} lane={lane} laneId={id} />
        </section>
      ))}
    </div>
  )
}
