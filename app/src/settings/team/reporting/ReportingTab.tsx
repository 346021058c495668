import { PointerSensor } from '@dnd-kit/react'
import { useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useMemberChanges } from '~/shared/people/useMemberChanges'
import { DragArea } from '~/shared/ui/DragArea'
import { treeRows } from '~/shared/ui/treeRows'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { DraggableMemberCard } from './DraggableMemberCard'
import { TopPlace, topId } from './TopPlace'

const rowHeight = 48

/** Who reports to whom. People are dragged onto their manager; their sheet offers the same. */
export function ReportingTab() {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const { update } = useMemberChanges()
  const [closedIds, setClosedIds] = useState<ReadonlySet<string>>(new Set())
  const list = useRef<HTMLDivElement>(null)

  const rows = useMemo(() => {
    const items = members.map(({ user_id, display_name, reports_to }) => ({
      id: user_id,
      parentId: reports_to,
      label: display_name,
    }))
    const openIds = new Set(members.flatMap(({ user_id }) => (closedIds.has(user_id) ? [] : user_id)))
    return treeRows(items, openIds)
  }, [members, closedIds])
  const byId = new Map(members.map((member) => [member.user_id, member]))
  const { first, end, style } = useRowsInView({ scroller: list, count: rows.length, rowHeight })

  const toggle = (id: string) => {
    const next = new Set(closedIds)
    if (!next.delete(id)) next.add(id)
    setClosedIds(next)
  }
  const move = (id: string, managerId: string) => {
    const member = byId.get(id)
    const reports_to = managerId === topId ? null : managerId
    if (member && managerId !== id && member.reports_to !== reports_to)
      update.mutate({ member, changes: { reports_to } })
  }
  return (
    <div className="max-w-page">
      <p className="mb-4 text-sm text-muted-foreground">
        {t('team.reporting.text', 'Open a person to choose who they report to.')}{' '}
        <span className="pointer-coarse:hidden">
          {t('team.reporting.drag', 'You can also drag people onto their manager.')}
        </span>
      </p>
      <DragArea
        sensors={[PointerSensor]}
        onDragEnd={({ canceled, operation: { source, target } }) => {
          if (!canceled && source && target) move(String(source.id), String(target.id))
        }}
      >
        <TopPlace />
        <div ref={list}>
          <ul aria-label={t('team.reporting.title', 'Reporting lines')} style={style}>
            {rows.slice(first, end).map(({ item, depth, isOpen }) => {
              const member = byId.get(item.id)
              return (
                member && (
                  <DraggableMemberCard
                    key={item.id}
                    member={member}
                    depth={depth}
                    isOpen={isOpen}
                    onToggle={() => toggle(item.id)}
                  />
                )
              )
            })}
          </ul>
        </div>
      </DragArea>
    </div>
  )
}
