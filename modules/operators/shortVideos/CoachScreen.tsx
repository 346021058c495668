/*
 * Shows usage figures, settings and testers of the coach to operators whose role allows it. The
 * check of the role comes first, and the three sections are mounted after it succeeds, so their
 * own requests wait for it. Figures are read and displayed, while settings are saved one at a time
 * as they change. A refusal is shown at the setting it concerns, not for the page as a whole.
 */
import { colon } from '~/packages/core/languages/colon'
import { Lock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { Problem } from '~/shared/ui/Problem'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { Page } from '~/shared/ui/Page'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Switch } from '~/shared/ui/Switch'
import {
  useGlintoAdminAnalytics,
  useGlintoAdminCheck,
  useGlintoAdminSettings,
  type CoachFigures,
  type CoachSetting,
} from './coachAdmin'
import { Testers } from './Testers'

/** What the coach of short posts is used for, how it works, and who tries it out. */
export function CoachScreen() {
  const { t } = useTranslation('admin')
  const { isAdmin, isLoading } = useGlintoAdminCheck()
  // Loading is tested before the role; otherwise the notice about the missing role would flash up
  // for those who do have it.
  return (
    <Page title={t('nav:shortVideos', 'Short videos')} width="page">
      {isLoading ? (
        <Skeleton />
      ) : isAdmin ? (
        <>
          <Figures />
          <Settings />
          <Testers />
        </>
      ) : (
        <EmptyState icon={Lock} title={t('coach.closed', 'Your role on the platform does not include this')} />
      )}
    </Page>
  )
}

function Figures() {
  const { t } = useTranslation('admin')
  const { analytics, error, refetch } = useGlintoAdminAnalytics()
  // An error replaces the figures altogether and offers another try.
  if (error)
    return (
      <ErrorState
        size="panel"
        title={t('coach.notLoaded', 'The figures could not be loaded')}
        text={error}
        onRetry={() => void refetch()}
      />
    )
  // The figures are undefined while loading; the table part copes with that and shows its headings
  // above a placeholder.
  return <FigureTable figures={analytics} />
}

function FigureTable({ figures }: { figures: CoachFigures | undefined }) {
  const { t, i18n } = useTranslation('admin')
  // Passes undefined through while nothing is loaded, but writes a real zero as "0". In English,
  // 1234 becomes "1,234".
  const write = (count: number | undefined) => count?.toLocaleString(i18n.language)
  const dayOf = ({ week }: { week: string }) => writeDay(week, i18n.language)
  // Shared by the table and by the list form of its rows, so both show the same figures in the
  // same order. The constant type keeps the ids exact, which lets them be used to look up values
  // in a row.
  const columns = [
    { id: 'scripts', label: t('coach.scripts', 'Scripts written') },
    { id: 'shared', label: t('coach.shared', 'Posts shared') },
  ] as const
  // The start of the week doubles as the id of its row, so a week may occur just once in the
  // figures.
  return (
    <section aria-label={t('coach.figures', 'Last 30 days')} className="grid gap-2">
      <FigureStrip
        figures={[
          { label: t('coach.people', 'People in 30 days'), value: write(figures?.people) },
          { label: t('coach.films', 'Videos'), value: write(figures?.films) },
          { label: t('coach.pictures', 'Image posts'), value: write(figures?.pictures) },
          { label: t('coach.practice', 'Practice takes'), value: write(figures?.practice) },
        ]}
      />
      {!figures && <Skeleton rows={6} />}
      {figures && (
        <DataTable
          label={t('coach.weeks', 'By week')}
          rows={figures.weeks.map((week) => ({ ...week, id: week.week }))}
          nameOf={dayOf}
          columns={[
            {
              id: 'week',
              label: t('coach.week', 'Week from'),
              width: 160,
              grow: 2,
              cell: ({ week }) => <Day value={week} />,
            },
            ...columns.map(({ id, label }) => ({
              id,
              label,
              width: 140,
              isEnd: true,
              cell: (row: Record<typeof id, number>) => write(row[id]),
            })),
          ]}
          listRow={(row) => ({
            title: dayOf(row),
            detail: columns.map(({ id, label }) => `${label}${colon()}${write(row[id])}`).join(' · '),
          })}
        />
      )}
    </section>
  )
}

/**
 * The type demands words for each known setting, so a new key will not compile without them. They
 * are kept as text entries and translated on rendering, since no translation hook can run out
 * here.
 */
const names: Record<CoachSetting['key'], { label: Text; help: Text }> = {
  ideas_per_day: {
    label: text('admin:coach.ideas', 'Ideas a day'),
    help: text('admin:coach.ideasHelp', 'How many each person finds under Today'),
  },
  spare_ideas: {
    label: text('admin:coach.spare', 'Ideas in reserve'),
    help: text('admin:coach.spareHelp', 'They replace ideas that somebody skips'),
  },
  weekly_plan: {
    label: text('admin:coach.plan', 'Notify people about their weekly growth plan'),
    help: text('admin:coach.planHelp', 'Anybody who has switched this off is not notified'),
  },
}

function Settings() {
  const { t } = useTranslation('admin')
  const { settings, error, refetch, isSaving, updateSetting } = useGlintoAdminSettings()
  // Holds the latest refusal and its setting; a single one is enough, because all fields are
  // disabled while one is being saved.
  const [refused, setRefused] = useState<{ key: string; words: string }>()
  const change = async (key: string, value: number) => {
    const answer = await updateSetting(key, value)
    // Success clears the refusal even if it belonged to another setting. If the reserve is
    // refused, its key is kept and the words appear at that field alone.
    setRefused(answer.success ? undefined : { key, words: answer.error })
    if (answer.success) showToast({ title: t('coach.saved', 'Setting saved') })
  }
  // The key of a field includes its saved value: when 3 becomes 5, the field is mounted anew and
  // starts from 5. After a refusal the saved value and the key stay the same, so the typed number
  // remains beside the problem.
  return (
    <FormSection title={t('coach.settings', 'Settings')} text={t('coach.settingsText', 'They apply to all workspaces')}>
      {error && (
        <ErrorState
          size="panel"
          title={t('coach.settingsNotLoaded', 'The settings could not be loaded')}
          text={error}
          onRetry={() => void refetch()}
        />
      )}
      {!settings && !error && <Skeleton rows={4} size="panel" />}
      {settings?.map((setting) => (
        <SettingField
          key={`${setting.key} ${setting.value}`}
          setting={setting}
          problem={refused?.key === setting.key ? refused.words : undefined}
          disabled={isSaving}
          onChange={(value) => void change(setting.key, value)}
        />
      ))}
    </FormSection>
  )
}

/**
 * Values are numbers throughout, even for a setting that is shown as a switch.
 */
type FieldProps = { setting: CoachSetting; problem?: string; disabled: boolean; onChange: (value: number) => void }

function SettingField({ setting: { key, value, most }, problem, disabled, onChange }: FieldProps) {
  const { t } = useTranslation('admin')
  // What is being typed is kept apart from the saved value, so half-written numbers are not sent.
  // Null is the emptied field.
  const [typed, setTyped] = useState<number | null>(value)
  const { label, help } = names[key]
  const words = { label: t(label.key, label.english), help: t(help.key, help.english) }
  // A setting that can be at most 1 is a yes or no: it gets a switch, which reads 1 as on and
  // sends 1 or 0.
  if (most === 1)
    return (
      <div className="grid gap-1">
        <Switch {...words} value={value === 1} disabled={disabled} onChange={(isOn) => onChange(isOn ? 1 : 0)} />
        {problem && <Problem size="sm">{problem}</Problem>}
      </div>
    )
  // Saves on commit, and just a number that differs from the saved one. With 3 saved, committing 5
  // sends 5, while committing 3 again or an empty field sends nothing.
  return (
    <NumberField
      {...words}
      problem={problem}
      disabled={disabled}
      decimals={0}
      value={typed}
      onChange={setTyped}
      onCommit={(next) => next !== null && next !== value && onChange(next)}
    />
  )
}
