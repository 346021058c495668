import { useQuery } from '@tanstack/react-query'
import { Eye } from 'lucide-react'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleLabels, normalizeRole } from '~/packages/core/rights/roles'
import { workspaceQuery } from '~/packages/core/workspace/workspacesData'
import { Button } from '~/shared/ui/Button'
import { useNow } from '~/shared/ui/useNow'
import { leaveVisit, visitEnd } from './visit'

const minute = 60_000

type Props = { workspaceId: string; workspace: string; person: string | null; role: string | null }

export function VisitBar({ workspaceId, workspace, person, role }: Props) {
  const { t } = useTranslation('nav')
  const now = useNow()
  const end = visitEnd()
  const left = Math.min(60, Math.max(0, Math.ceil((end - now.getTime()) / minute)))
  useEffect(() => {
    const timer = setTimeout(() => void leaveVisit(), Math.max(0, end - Date.now() - 1000))
    return () => clearTimeout(timer)
  }, [end])
  // A view that was ended elsewhere shows nothing any more, not even its workspace. No page is to tell of that with zeros.
  const { data: seen, refetch } = useQuery({ ...workspaceQuery(workspaceId), refetchInterval: minute / 2 })
  const { pathname } = useLocation()
  useEffect(() => void refetch(), [pathname, refetch])
  const isEnded = seen === null
  useEffect(() => {
    if (isEnded) void leaveVisit()
  }, [isEnded])
  const known = normalizeRole(role)
  const as = person ?? (known ? t(roleLabels[known].key, roleLabels[known].english) : role)
  return (
    <output className="flex min-h-10 shrink-0 flex-wrap items-center gap-x-2.5 bg-amber-soft px-4 py-1 text-sm text-amber-text md:px-6">
      <Eye size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {t('supportView.banner', 'You are viewing {{workspace}} as {{as}} and cannot change anything', {
          workspace,
          as,
        })}
      </span>
      <span className="tnum">{t('supportView.left', '{{count}} min left', { count: left })}</span>
      <Button size="sm" onClick={leaveVisit}>
        {t('supportView.leave', 'Leave')}
      </Button>
    </output>
  )
}
