import { useQuery } from '@tanstack/react-query'
import { Plus, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { backgroundCheckOf, checkPackages, checkProviders } from './backgroundCheck'
import { candidateAddress, candidateName } from './recruitment'
import { checksQuery } from './recruitmentData'

const CheckDialog = promptPart(() => import('./candidate/CheckDialog').then((file) => file.CheckDialog))

/** Candidates whose background is being looked into. */
export function Checks() {
  const { t } = useTranslation('recruitment')
  const [isAsking, setAsking] = useState(false)
  const add = (
    <Button icon={Plus} onClick={() => setAsking(true)}>
      {t('check.new', 'Request a check')}
    </Button>
  )
  const word = (known: Text | undefined, name: string) => (known ? t(known.key, known.english) : name)
  return (
    <>
      <QueryView
        query={useQuery(checksQuery(useWorkspaceId()))}
        errorTitle={t('checks.failed', 'The checks could not be loaded')}
        empty={
          <EmptyState
            icon={ShieldCheck}
            title={t('checks.empty', 'No background checks yet')}
            text={t('checks.use', 'Note who looks into a candidate’s background, and what they look for')}
            actions={add}
          />
        }
      >
        {(candidates) => (
          <>
            <div className="flex justify-end border-b px-4 py-2 md:px-6">{add}</div>
            <ul className="divide-y border-b">
              {candidates.map((candidate) => {
                const check = backgroundCheckOf(candidate)
                return (
                  check && (
                    <li
                      key={candidate.id}
                      className="relative flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover md:px-6"
                    >
                      <div className="min-w-0 flex-1">
                        <Link
                          to={candidateAddress(candidate.id)}
                          className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
                        >
                          {candidateName(candidate)}
                        </Link>
                        <p className="mt-0.5 truncate text-xs text-muted-foreground">
                          {word(checkPackages[check.package]?.name, check.package)} ·{' '}
                          {word(checkProviders[check.provider], check.provider)}
                        </p>
                      </div>
                      <span className="w-24 max-sm:hidden">
                        <Progress value={check.progress / 100} label={t('check.card', 'Background check')} />
                      </span>
                      <span className="tnum text-muted-foreground">
                        <Day value={check.initiated_at} />
                      </span>
                      <StatusBadge status={check.status} />
                    </li>
                  )
                )
              })}
            </ul>
          </>
        )}
      </QueryView>
      {isAsking && <CheckDialog onClose={() => setAsking(false)} />}
    </>
  )
}
