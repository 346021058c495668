import { useMutation } from '@tanstack/react-query'
import { Type } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { textClip } from '~/modules/videos/model/addCommands'
import { clipsOf, lengthOf } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { addText } from '~/modules/videos/stage/addText'
import { useHeadingLook } from '~/modules/videos/stage/useHeadingLook'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { callAI } from '~/packages/core/ai/callAI'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { QuestionField } from '~/shared/writing/QuestionField'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { buildChatSystemPrompt, wordsForFilm } from './chatPrompt'

type Said = { id: string; role: 'user' | 'assistant'; content: string; hasFailed?: boolean }

const shape = (width: number, height: number) => (width === height ? '1:1' : width > height ? '16:9' : '9:16')

/** Talks about the film, and puts what it suggests onto it. */
export function FilmChat({ name, videoStyle }: { name: string; videoStyle: string }) {
  const { t } = useTranslation('videos')
  const { content, player, question: asked, isReadOnly, run, workspaceId } = useFilmEditor()
  const headingLook = useHeadingLook(workspaceId)
  const names = useTrackNames()
  const [said, setSaid] = useState<Said[]>([])
  const end = useRef<HTMLDivElement>(null)
  const add = (role: Said['role'], words: string, hasFailed = false) => {
    setSaid((now) => [...now, { id: crypto.randomUUID(), role, content: words, hasFailed }])
    requestAnimationFrame(() => end.current?.scrollIntoView({ block: 'end' }))
  }
  const answer = useMutation({
    mutationFn: (question: string) => {
      const film = content.get()
      const clips = clipsOf(film)
      const system = buildChatSystemPrompt(
        {
          mode: film.slides ? 'slides' : 'timeline',
          projectName: name,
          trackCount: film.tracks.length,
          clipCount: clips.length,
          totalDuration: lengthOf(film),
          clipSummary: clips
            .slice(0, 20)
            .map((clip) => clip.text || clip.name)
            .join(', '),
        },
        { videoStyle, aspectRatio: shape(film.resolution.width, film.resolution.height) },
      )
      const before: ChatMessage[] = said
        .filter(({ hasFailed }) => !hasFailed)
        .map(({ role, content: words }) => ({ role, content: words }))
      return callAI({
        feature: 'ask-about-film',
        messages: [{ role: 'system', content: system }, ...before, { role: 'user', content: question }],
      })
    },
    onSuccess: (words) => add('assistant', words),
    onError: (error) =>
      add(
        'assistant',
        error instanceof NoAIProviderError
          ? t('assistant.chatNotConnected', 'AI is not available here yet, so nobody can answer.')
          : t('assistant.chatFailed', 'No answer came. Ask again in a moment.'),
        true,
      ),
    meta: { tellsFailure: true },
  })
  const ask = (question: string) => {
    add('user', question.trim())
    answer.mutate(question.trim())
  }
  const askForOthers = useEffectEvent(() => {
    const question = asked.get()
    asked.set(undefined)
    if (question) ask(question)
  })
  useEffect(() => {
    const begun = setTimeout(() => askForOthers())
    const stop = asked.subscribe(() => askForOthers())
    return () => {
      clearTimeout(begun)
      stop()
    }
  }, [asked])
  const put = (words: string) => {
    const clip = textClip(words, names.text, { fontSize: 72, fontWeight: '700', ...headingLook })
    run(addText(content.get(), { ...clip, hasShadow: true }, player.time.get(), names))
  }
  return (
    <>
      <div className="grid min-h-0 flex-1 content-start gap-3 overflow-y-auto px-4 pb-3" aria-live="polite">
        {said.length === 0 && (
          <p className="text-sm text-muted-foreground">
            {t(
              'assistant.chatHint',
              'Ask for a title, a script or advice. What comes back can go straight onto the video.',
            )}
          </p>
        )}
        {said.map(({ id, role, content: words, hasFailed }) =>
          role === 'user' ? (
            <p key={id} className="justify-self-end rounded-lg bg-muted px-3 py-2 text-sm whitespace-pre-wrap">
              {words}
            </p>
          ) : (
            <div key={id} className="grid justify-items-start gap-2">
              <p className="text-sm whitespace-pre-wrap">{words.replaceAll('**', '')}</p>
              {!hasFailed && !isReadOnly && (
                <Button size="sm" icon={Type} onClick={() => put(wordsForFilm(words))}>
                  {t('assistant.putOnFilm', 'Put onto the video')}
                </Button>
              )}
            </div>
          ),
        )}
        {answer.isPending && <Skeleton size="panel" rows={2} />}
        <div ref={end} />
      </div>
      <div className="shrink-0 px-4 pb-4">
        <QuestionField
          label={t('assistant.question', 'Your question')}
          placeholder={t('assistant.questionHint', 'Suggest a better title')}
          draftKey="zorvex-film-chat"
          action={t('assistant.ask', 'Ask')}
          onAsk={(question) => !answer.isPending && ask(question)}
        />
      </div>
    </>
  )
}
