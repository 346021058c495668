import { Check, CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { Progress } from '~/shared/ui/Progress'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { QuestionField } from '~/shared/writing/QuestionField'
import type { OutputType } from './assistantMessages'
import { FilmChat } from './FilmChat'
import { useFilmAssistant } from './useFilmAssistant'

const styles = ['modern', 'calm', 'playful', 'cinematic'] as const
type Style = (typeof styles)[number]

/** Changes the film as one asks for it in plain words, or talks about it. */
export function FilmAssistantPanel() {
  const { t } = useTranslation('videos')
  const { content, question } = useFilmEditor()
  const asked = useObservable(question)
  const name = usePart(content, (film) => film.name)
  const [tab, setTab] = useState<'edit' | 'chat'>('edit')
  if (asked && tab !== 'chat') setTab('chat')
  const [style, setStyle] = useState<Style>('modern')
  const [bias, setBias] = useState<OutputType | 'any'>('any')
  const { turns, waiting, ask } = useFilmAssistant(name)
  const styleNames: Record<Style, string> = {
    modern: t('assistant.style.modern', 'Modern'),
    calm: t('assistant.style.calm', 'Calm'),
    playful: t('assistant.style.playful', 'Playful'),
    cinematic: t('assistant.style.cinematic', 'Cinematic'),
  }
  return (
    <>
      <div className="grid shrink-0 gap-3 px-4 pb-3">
        <Tabs
          variant="segmented"
          label={t('panels.assistant', 'Assistant')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'edit', label: t('assistant.edit', 'Edit') },
            { value: 'chat', label: t('assistant.chat', 'Chat') },
          ]}
        />
        <div className="grid grid-cols-2 gap-2">
          <Select
            size="sm"
            label={t('assistant.styleLabel', 'Style')}
            value={style}
            options={styles.map((value) => ({ value, label: styleNames[value] }))}
            onChange={setStyle}
          />
          {tab === 'edit' && (
            <Select
              size="sm"
              label={t('assistant.rather', 'Prefer')}
              value={bias}
              options={[
                { value: 'any', label: t('assistant.any', 'Anything') },
                { value: 'video', label: t('media.films', 'Videos') },
                { value: 'image', label: t('media.pictures', 'Images') },
                { value: 'music', label: t('media.music', 'Music') },
              ]}
              onChange={setBias}
            />
          )}
        </div>
      </div>
      {tab === 'chat' ? (
        <FilmChat name={name} videoStyle={style} />
      ) : (
        <>
          <div className="grid min-h-0 flex-1 content-start gap-4 overflow-y-auto px-4 pb-3" aria-live="polite">
            {turns.length === 0 && !waiting && (
              <p className="text-sm text-muted-foreground">
                {t('assistant.hint', 'Say what the video needs. All of it is one step, which Undo takes back.')}
              </p>
            )}
            {turns.map(({ id, request, lines, hasFailed }) => (
              <section key={id} className="grid gap-1.5 text-sm">
                <h3 className="font-medium">{request}</h3>
                <ul className="grid gap-1 text-muted-foreground">
                  {lines.map((line) => (
                    <li key={line} className="flex gap-1.5">
                      {hasFailed ? (
                        <CircleAlert size={14} className="mt-0.5 shrink-0 text-red-text" aria-hidden />
                      ) : (
                        <Check size={14} className="mt-0.5 shrink-0" aria-hidden />
                      )}
                      {line}
                    </li>
                  ))}
                </ul>
              </section>
            ))}
            {waiting && (
              <section className="grid gap-2 text-sm">
                <h3 className="font-medium">{waiting}</h3>
                <Progress label={t('assistant.working', 'Working on it')} />
              </section>
            )}
          </div>
          <div className="shrink-0 px-4 pb-4">
            <QuestionField
              label={t('assistant.request', 'What the video needs')}
              placeholder={t('assistant.requestHint', 'Add a calm intro with music')}
              draftKey="zorvex-film-assistant"
              action={t('assistant.do', 'Do it')}
              onAsk={(request) =>
                !waiting && ask(request, { videoStyle: style, ...(bias !== 'any' && { outputTypeBias: bias }) })
              }
            />
          </div>
        </>
      )}
    </>
  )
}
