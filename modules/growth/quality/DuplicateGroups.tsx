import { Merge } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { companyAddress } from '~/shared/customers/company'
import { contactAddress } from '~/shared/customers/contactAddress'
import type { DuplicateGroup } from '~/packages/core/customers/dataQuality'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { MergeRecords } from './MergeRecords'

type Props = {
  title: string
  groups: DuplicateGroup[]
  onMerge?: (type: DuplicateGroup['type'], keep: string, others: string[]) => Promise<void>
}

const shownAtFirst = 50

/** Companies or people who look alike, with the reason. */
export function DuplicateGroups({ title, groups, onMerge }: Props) {
  const { t } = useTranslation('crm')
  const { formatDate } = useLocaleFormat()
  const [merged, setMerged] = useState<DuplicateGroup>()
  const [shown, setShown] = useState(shownAtFirst)
  const reasonOf = ({ matchReason }: DuplicateGroup) => {
    const place = matchReason.indexOf(':')
    const [kind, what] = [matchReason.slice(0, place), matchReason.slice(place + 1).trim()]
    return {
      'Exact name': t('quality.exactName', 'Exact name: {{what}}', { what }),
      'Similar name': t('quality.similarName', 'Similar name: {{what}}', { what }),
      'Same domain': t('quality.sameDomain', 'Same domain: {{what}}', { what }),
      'Same email': t('quality.sameEmail', 'Same email: {{what}}', { what }),
    }[kind]
  }
  return (
    <Card title={title} count={groups.length}>
      <ul className="border-t">
        {groups.slice(0, shown).map((group) => (
          <li key={group.id} className="flex items-center gap-3 border-b border-border/70 px-4 py-3 last:border-0">
            <span className="min-w-0 flex-1 text-sm">
              <span className="flex flex-wrap gap-x-4 gap-y-1 font-medium">
                {group.items.map(({ id, name, domain, createdAt }) => (
                  <span key={id} className="flex min-w-0 flex-wrap items-center gap-x-2">
                    <RecordLink
                      name={name}
                      href={group.type === 'contact' ? contactAddress(id) : companyAddress(id)}
                      shape={group.type === 'contact' ? 'round' : 'square'}
                    />
                    {createdAt && (
                      <span className="text-xs font-normal text-muted-foreground">
                        {[domain, t('quality.since', 'here since {{day}}', { day: formatDate(createdAt) })]
                          .filter(Boolean)
                          .join(' · ')}
                      </span>
                    )}
                  </span>
                ))}
              </span>
              <span className="mt-1 block truncate text-xs text-muted-foreground">{reasonOf(group)}</span>
            </span>
            {onMerge && (
              <Button
                size="sm"
                icon={Merge}
                aria-label={t('quality.mergeNamed', 'Merge {{name}}', { name: group.items[0]?.name })}
                onClick={() => setMerged(group)}
              >
                {t('quality.merge', 'Merge')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {groups.length > shown && (
        <div className="border-t p-2">
          <Button size="sm" variant="ghost" onClick={() => setShown(shown + shownAtFirst)}>
            {t('import.morePeople', 'Show more')}
          </Button>
        </div>
      )}
      {merged && onMerge && <MergeRecords group={merged} onMerge={onMerge} onClose={() => setMerged(undefined)} />}
    </Card>
  )
}
