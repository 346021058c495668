import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { memberHref } from '~/app/src/settings/team/members/members'
import type { Member } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { moduleCatalogue } from '~/packages/core/rights/moduleCatalogue'
import { accessLevels, type AccessLevel } from '~/packages/core/rights/modulePermissions'
import type { Text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { RecordLink } from '~/shared/ui/RecordLink'
import { toneClasses } from '~/shared/ui/tones'
import { findPermissions } from './permissionCatalogue'
import { staffLevelLabel } from './staffLevelLabel'
import { useLevels } from './useLevels'

const shownPeople = 12

/** What a right includes, and who has it. */
export function PermissionSearchResults({ words }: { words: string }) {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const { levelsOf } = useLevels()
  const found = findPermissions(words, ({ key, english }) => t(key, english))
  const known = members.map((member) => ({ member, levels: levelsOf(member) }))
  if (found.length === 0) {
    return (
      <p className="py-10 text-center text-sm text-muted-foreground">
        {t('team.permSearch.none', 'Nothing matches “{{words}}”', { words })}
      </p>
    )
  }
  return (
    <ul className="divide-y">
      {found.map(({ module, subFeatures }) => {
        const { name, icon: Icon, color } = moduleCatalogue[module]
        const holders = (level: AccessLevel) =>
          known.filter(({ levels }) => levels[module] === level).map(({ member }) => member)
        return (
          <li key={module} className="flex gap-3 py-4">
            <Icon size={20} className={classes('mt-0.5 shrink-0', toneClasses[color].text)} aria-hidden />
            <div className="min-w-0 flex-1">
              <h2 className="text-sm font-semibold">{t(name.key, name.english)}</h2>
              <SubFeatures labels={subFeatures} />
              <dl className="mt-3 grid gap-x-6 gap-y-2 text-sm sm:grid-cols-[12rem_1fr]">
                {accessLevels.toReversed().map((level) => {
                  const people = holders(level)
                  if (level === 'none' || people.length === 0) return null
                  const label = staffLevelLabel(module, level)
                  return <Holders key={level} label={t(label.key, label.english)} people={people} />
                })}
              </dl>
            </div>
          </li>
        )
      })}
    </ul>
  )
}

/** "Includes: Payroll, Employees, Leave +2 more" */
function SubFeatures({ labels, max = 3 }: { labels: Text[]; max?: number }) {
  const { t } = useTranslation('ui-settings')
  if (labels.length === 0) return null
  const shown = labels.slice(0, max).map(({ key, english }) => t(key, english))
  const rest = labels.length - shown.length
  return (
    <p className="truncate text-xs text-muted-foreground">
      {t('team.permSearch.includesLabel', 'Includes')}
      {colon()}
      {shown.join(comma())}
      {rest > 0 && ` ${t('team.permSearch.moreCount', '+{{count}} more', { count: rest })}`}
    </p>
  )
}

function Holders({ label, people }: { label: string; people: Member[] }) {
  const { t } = useTranslation('ui-settings')
  const rest = people.length - shownPeople
  return (
    <>
      <dt className="text-muted-foreground">{label}</dt>
      <dd className="flex min-w-0 flex-wrap gap-x-4 gap-y-1.5">
        {people.slice(0, shownPeople).map(({ user_id, display_name, avatar_url }) => (
          <RecordLink key={user_id} name={display_name} url={avatar_url} href={memberHref(user_id)} />
        ))}
        {rest > 0 && (
          <span className="text-subtle-foreground">
            {t('team.permSearch.moreCount', '+{{count}} more', { count: rest })}
          </span>
        )}
      </dd>
    </>
  )
}
