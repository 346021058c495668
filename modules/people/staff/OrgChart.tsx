import { useQuery } from '@tanstack/react-query'
import { Minus, Network, Plus } from 'lucide-react'
import { useEffect, useMemo, useRef, useState, type ReactNode, type RefObject } from 'react'
import { Link } from 'react-router'
import { employeeAddress } from '~/shared/people/employee'
import type { HrCompany } from '~/modules/people/services/useHrCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { QueryView } from '~/shared/ui/QueryView'
import { buildOrgTree, placeOrgTree, type Placed } from './orgTree'
import { chartQuery, type ChartEmployee } from './staffData'

const [width, height, gap, rowHeight] = [224, 52, 56, 64]
/** From so many people on the chart begins with the first two steps. */
const many = 200
const startOf = (depth: number) => 24 + depth * (width + gap)
const topOf = (row: number) => 16 + row * rowHeight

export function OrgChart({ company, end }: { company: HrCompany; end: ReactNode }) {
  const { t } = useTranslation('staff')
  const query = useQuery(chartQuery(useWorkspaceId(), company))
  return (
    <>
      <FilterBar end={end}>
        <span className="text-sm text-muted-foreground">
          {query.data &&
            t('chart.count', {
              defaultValue_one: '{{count}} person',
              defaultValue_other: '{{count}} people',
              count: query.data.length,
            })}
        </span>
      </FilterBar>
      <QueryView
        query={query}
        errorTitle={t('chart.failed', 'The org chart could not be loaded')}
        empty={<EmptyState icon={Network} title={t('chart.empty', 'Nobody works here yet')} />}
      >
        {(people) => <Chart people={people} />}
      </QueryView>
    </>
  )
}

function Chart({ people }: { people: ChartEmployee[] }) {
  const { t } = useTranslation('staff')
  const scroller = useRef<HTMLElement>(null)
  const roots = useMemo(() => buildOrgTree(people), [people])
  const [folded, setFolded] = useState<ReadonlySet<string>>(
    () =>
      new Set(people.length > many ? roots.flatMap(({ children }) => children.map(({ employee }) => employee.id)) : []),
  )
  const { placed, rows, columns } = useMemo(() => placeOrgTree(roots, folded), [roots, folded])
  const [from, to] = useRowsAround(scroller)
  const inView = placed.filter(({ row, span }) => (span?.[0] ?? row) <= to && (span?.[1] ?? row) >= from)
  const fold = (id: string) =>
    setFolded((before) =>
      before.has(id) ? new Set([...before].filter((one) => one !== id)) : new Set([...before, id]),
    )
  return (
    <section
      ref={scroller}
      {...{ tabIndex: 0 }}
      aria-label={t('chart.title', 'Org chart')}
      className="ring-inset-focus scroll-region border-t"
    >
      <div className="relative" style={{ height: topOf(rows) + 16, width: startOf(columns) }}>
        {inView.map((one) => (
          <Node
            key={one.employee.id}
            {...one}
            isFolded={folded.has(one.employee.id)}
            onFold={() => fold(one.employee.id)}
          />
        ))}
      </div>
    </section>
  )
}

type NodeProps = Placed<ChartEmployee> & { isFolded: boolean; onFold: () => void }

function Node({ employee, depth, row, span, reports, isFolded, onFold }: NodeProps) {
  const { t } = useTranslation('staff')
  const { id, legal_name, avatar_url, job_title } = employee
  const [start, middle] = [startOf(depth), topOf(row) + height / 2]
  const Sign = isFolded ? Plus : Minus
  return (
    <>
      {depth > 0 && <Line start={start - gap / 2} top={middle} width={gap / 2} />}
      {span && (
        <>
          <Line start={start + width} top={middle} width={gap / 2} />
          <Line
            start={start + width + gap / 2}
            top={topOf(span[0]) + height / 2}
            height={(span[1] - span[0]) * rowHeight + 1}
          />
        </>
      )}
      <div
        className="absolute flex items-center gap-2.5 rounded-md border bg-card px-3 shadow-xs"
        style={{ insetInlineStart: start, top: topOf(row), width, height }}
      >
        <Avatar name={legal_name} url={avatar_url} size={28} />
        <span className="min-w-0 flex-1">
          <Link to={employeeAddress(id)} className="block truncate rounded-xs text-sm font-medium">
            {legal_name}
          </Link>
          <span className="block truncate text-xs text-muted-foreground">{job_title}</span>
        </span>
        {reports > 0 && (
          <button
            type="button"
            aria-expanded={!isFolded}
            aria-label={t('chart.people', '{{number}} people report to {{name}}', {
              number: reports,
              name: legal_name,
            })}
            onClick={onFold}
            className="touch-target tnum relative flex h-5 items-center gap-0.5 rounded-full bg-muted px-1.5 text-2xs text-muted-foreground hover:bg-pressed"
          >
            <Sign size={10} aria-hidden />
            {reports}
          </button>
        )}
      </div>
    </>
  )
}

const Line = ({ start, ...box }: { start: number; top: number; width?: number; height?: number }) => (
  <span aria-hidden className="absolute bg-border" style={{ insetInlineStart: start, width: 1, height: 1, ...box }} />
)

/** The first and the last row in view, and some around them, in steps so that not every pixel draws anew. */
function useRowsAround(scroller: RefObject<HTMLElement | null>): [from: number, to: number] {
  const [rows, setRows] = useState<[number, number]>([0, 40])
  useEffect(() => {
    const box = scroller.current
    if (!box) return
    const measure = () => {
      const first = Math.floor(box.scrollTop / rowHeight / 10) * 10
      const last = first + Math.ceil(box.clientHeight / rowHeight) + 20
      setRows((before) => (before[0] === first - 10 && before[1] === last ? before : [first - 10, last]))
    }
    const sizes = new ResizeObserver(measure)
    sizes.observe(box)
    box.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      box.removeEventListener('scroll', measure)
    }
  }, [scroller])
  return rows
}
