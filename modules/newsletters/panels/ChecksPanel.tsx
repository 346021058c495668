import { CircleAlert, Info, TriangleAlert } from 'lucide-react'
import { useContext } from 'react'
import { MailFindingsContext } from '~/modules/newsletters/checks/useMailChecks'
import { type Issue, type Rating, ratingOf, type Severity, worstFirst } from '~/modules/newsletters/checks/checks'
import { mendings } from '~/modules/newsletters/checks/mend'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'

const signs = {
  critical: { icon: CircleAlert, look: 'text-red-text' },
  warning: { icon: TriangleAlert, look: 'text-amber-text' },
  info: { icon: Info, look: 'text-muted-foreground' },
} satisfies Record<Severity, object>

const ratingLooks: Record<Rating, string> = {
  good: 'text-green-text',
  'needs-improvement': 'text-amber-text',
  poor: 'text-red-text',
}

function IssueRow({ issue }: { issue: Issue }) {
  const { t } = useTranslation('newsletter')
  const { pages, view, isReadOnly } = usePageEditor()
  const builder = useObservable(pages.builder)
  const { icon: Icon, look } = signs[issue.severity]
  const mending = mendings[issue.rule]
  const goThere = () => {
    const [first] = issue.parts ?? []
    const part = first ? builder?.Components.getById(first) : undefined
    if (issue.rule.endsWith('alt') || issue.rule === 'empty link') view.asked.set(first)
    if (part) builder?.select(part)
    const element = part ? part.getEl() : builder?.getWrapper()?.getEl()?.lastElementChild
    element?.scrollIntoView({ block: 'center', behavior: 'smooth' })
  }
  return (
    <li className="border-b px-4 py-3 hover:bg-hover">
      <button
        type="button"
        onClick={goThere}
        className="grid w-full grid-cols-[auto_1fr] gap-x-2.5 gap-y-1 text-start text-sm"
      >
        <Icon size={16} aria-hidden className={`mt-0.5 ${look}`} />
        <span className="font-medium">{issue.title}</span>
        {issue.suggestion && <span className="col-start-2 text-xs text-muted-foreground">{issue.suggestion}</span>}
      </button>
      {mending && builder && !isReadOnly && (
        <div className="ps-6.5 pt-2">
          <Button size="sm" onClick={() => mending.run(builder, issue)}>
            {t(mending.label.key, mending.label.english)}
          </Button>
        </div>
      )}
    </li>
  )
}

function Group({ name, issues }: { name: string; issues: Issue[] }) {
  const { t } = useTranslation('newsletter')
  const rating = ratingOf(issues)
  const words: Record<Rating, string> = {
    good: t('website:accessibilityPanel.ratings.good', 'Good'),
    'needs-improvement': t('common:newsletter.accessibility.ratings.needsImprovement', 'Needs Improvement'),
    poor: t('website:accessibilityPanel.ratings.poor', 'Poor'),
  }
  return (
    <section aria-label={name}>
      <h3 className="flex items-center justify-between border-b px-4 py-3 text-sm font-semibold">
        {name}
        <span className={`text-xs font-medium ${ratingLooks[rating]}`}>{words[rating]}</span>
      </h3>
      <ul>
        {worstFirst(issues).map((issue) => (
          <IssueRow key={issue.rule} issue={issue} />
        ))}
      </ul>
    </section>
  )
}

const ranks: Rating[] = ['poor', 'needs-improvement', 'good']

/** What keeps the mail from arriving, or from being read. The worse group comes first. */
export function ChecksPanel() {
  const { t } = useTranslation('newsletter')
  const found = useContext(MailFindingsContext)
  if (!found) return null
  const { deliverability, accessibility } = found
  const groups = [
    { name: t('checks.deliverability', 'Deliverability'), issues: deliverability },
    { name: t('checks.accessibility', 'Accessibility'), issues: accessibility },
  ].toSorted((one, other) => ranks.indexOf(ratingOf(one.issues)) - ranks.indexOf(ratingOf(other.issues)))
  return (
    <div className="min-h-0 flex-1 overflow-y-auto border-t">
      {groups.map((group) => (
        <Group key={group.name} {...group} />
      ))}
      {groups.every(({ issues }) => issues.length === 0) && (
        <p className="px-4 py-4 text-sm text-muted-foreground">{t('checks.good', 'This email is ready to be sent')}</p>
      )}
    </div>
  )
}
