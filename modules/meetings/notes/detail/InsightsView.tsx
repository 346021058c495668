import { wordsIn } from '~/packages/core/documents/wordsIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isQuestion, sentencesOf } from '~/packages/core/languages/sentences'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Person } from '~/shared/people/Person'
import { Progress } from '~/shared/ui/Progress'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Tag } from '~/shared/ui/Tag'
import { clockText } from '~/shared/recording/clockText'
import { type MeetingRecording, openPromises } from '~/modules/meetings/notes/recordings'
import { RecordingTypeBadge, SentimentBadge } from '~/modules/meetings/notes/StatusParts'

/** Who talked how much, and how the talk went. */
export function InsightsView({ recording }: { recording: MeetingRecording }) {
  const { t, i18n } = useTranslation('notes')
  const { speakers, summary, action_items, tags, user_id, recording_type } = recording
  const turns = speakers ?? []
  const shares = new Map<string, number>()
  for (const { speaker, start, end } of turns)
    shares.set(speaker, (shares.get(speaker) ?? 0) + Math.max(0, end - start))
  const all = [...shares.values()].reduce((sum, seconds) => sum + seconds, 0)
  const words = turns.reduce((sum, { text }) => sum + wordsIn(text), 0)
  const questions = turns.flatMap(({ text }) => sentencesOf(text)).filter(isQuestion).length
  const number = (value: number) => value.toLocaleString(i18n.language)
  if (turns.length === 0)
    return (
      <EmptyState
        title={t('noInsights', 'Nothing to count yet')}
        text={t('noInsightsText', 'Who talked how much shows up here once there is a text')}
      />
    )
  return (
    <div className="mx-auto grid max-w-read gap-6 px-4 py-6 [--part-margin:0px] md:px-6">
      <FigureStrip
        figures={[
          { label: t('figure.words', 'Words'), value: number(words) },
          { label: t('figure.questions', 'Questions'), value: number(questions) },
          { label: t('figure.open', 'Open promises'), value: number(openPromises(action_items).length) },
        ]}
      />
      <section aria-labelledby="talk-time">
        <h2 id="talk-time" className="heading text-lg">
          {t('talkTime', 'Talk time')}
        </h2>
        <ul className="mt-3 grid gap-3 text-sm">
          {[...shares]
            .toSorted((one, other) => other[1] - one[1])
            .map(([speaker, seconds]) => (
              <li key={speaker} className="grid gap-1.5">
                <span className="flex justify-between gap-3">
                  <span className="truncate font-medium">{speaker || t('someone', 'Somebody')}</span>
                  <span className="tnum text-muted-foreground">
                    {clockText(seconds * 1000)} · {all > 0 ? Math.round((100 * seconds) / all) : 0} %
                  </span>
                </span>
                <Progress
                  label={t('shareOf', 'Share of {{name}}', { name: speaker })}
                  value={all > 0 ? seconds / all : 0}
                />
              </li>
            ))}
        </ul>
      </section>
      <section className="flex flex-wrap items-center gap-3 border-t pt-5 text-sm">
        <RecordingTypeBadge type={recording_type} />
        {summary?.sentiment && <SentimentBadge sentiment={summary.sentiment} />}
        <Person id={user_id} />
        {tags?.map((tag) => (
          <Tag key={tag}>{tag}</Tag>
        ))}
      </section>
    </div>
  )
}
