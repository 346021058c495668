/*
 * Takes a request from words to a changed film and keeps a list of what came of each. `carryOut`
 * describes the film to the model, checks the reply, searches stock for the actions that need it
 * and hands everything to a single `run`. The film is read anew after each wait, since it may have
 * changed in the meantime. An error on the way skips the `run`, and the mutation turns both
 * success and failure into a turn with lines to show.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { FilmMedia } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { useHeadingLook } from '~/modules/videos/stage/useHeadingLook'
import { callAI } from '~/packages/core/ai/callAI'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  searchStockImage,
  searchStockMusic,
  searchStockVideo,
  type StockMediaItem,
} from '~/shared/drawing/panels/stockData'
import { applyAssistantActions } from './applyAssistantActions'
import { type AssistantAction, checkedActions } from './assistantActions'
import { assistantStateOf, buildAssistantMessages, type OutputType } from './assistantMessages'
import { parseAssistantReply } from './parseAssistantReply'

/**
 * These are spread over the film's state in `carryOut`, so the keys must be those of
 * `AssistantProjectState`.
 */
export type AssistantSettings = { videoStyle?: string; outputTypeBias?: OutputType }
export type AssistantTurn = { id: string; request: string; lines: string[]; hasFailed?: boolean }

/** More would not be read. */
const mostLines = 3

/**
 * Actions that need no stock give null straight away; the `await` in `carryOut` takes that as well
 * as a promise.
 */
function searchFor(action: AssistantAction): Promise<StockMediaItem | null> | null {
  if (action.action === 'add_stock_video') return searchStockVideo(action.query, action.durationMs)
  if (action.action === 'add_stock_image') return searchStockImage(action.query)
  return action.action === 'add_music' ? searchStockMusic(action.query) : null
}

/** Turns a request into changes of the film: all of them as one step, or none. */
export function useFilmAssistant(name: string) {
  const { t } = useTranslation('videos')
  const { content, chosen, files, run, settle, workspaceId } = useFilmEditor()
  const look = useHeadingLook(workspaceId)
  const names = useTrackNames()
  const [turns, setTurns] = useState<AssistantTurn[]>([])
  // The list is extended from its current value, because the render that began the request may be
  // long out of date when the answer arrives.
  const add = (turn: Omit<AssistantTurn, 'id'>) => setTurns((now) => [...now, { id: crypto.randomUUID(), ...turn }])

  const lineOf = (action: AssistantAction, media: StockMediaItem | null): string => {
    if (action.action === 'add_text')
      return t('assistant.addedText', 'Added the words “{{text}}”', { text: action.text })
    if (action.action === 'update_clip') return t('assistant.changedClip', 'Changed a clip')
    if (action.action === 'set_transition') return t('assistant.setTransition', 'Set a transition')
    // The returns above leave just the three stock actions, which is why `query` exists here.
    const { query } = action
    return media
      ? t('assistant.addedMedia', 'Added “{{name}}”', { name: media.name })
      : t('assistant.foundNothing', 'Found nothing in stock for “{{query}}”', { query })
  }

  async function carryOut(request: string, settings: AssistantSettings): Promise<string[]> {
    const asked = { ...assistantStateOf(content.get(), name, chosen.get()), ...settings }
    const reply = await callAI({ feature: 'change-film', messages: buildAssistantMessages(request, asked) })
    // What was done meanwhile counts.
    const actions = checkedActions(parseAssistantReply(reply), content.get())
    // `Promise.all` keeps the order of the actions, so `found[index]` belongs to `actions[index]`
    // whichever search ends first. The media and the lines below both rely on that.
    const found = await Promise.all(
      actions.map(async (action) => {
        // Each search catches its own error. Otherwise one failure would reject them all and lose
        // the whole answer; this way it counts as nothing found.
        try {
          // The `await` is needed: returned without it, a rejected promise would slip past the
          // `catch`.
          return await searchFor(action)
        } catch (error) {
          console.warn('[videos] Stock could not be searched:', error)
          return null
        }
      }),
    )
    // This comes before the film is read, so that `film` already holds whatever settling changes.
    settle()
    const film = content.get()
    const media = found.map((item): FilmMedia | undefined => {
      // The gap is kept as undefined and not filtered out, or later media would move to the wrong
      // actions.
      if (!item) return undefined
      const { src: source, thumbnailSrc: poster, type, name: title, duration, metadata } = item
      const { width, height } = metadata
      return files.borrow({ type, name: title, duration, width, height, poster, source })
    })
    run(applyAssistantActions(film, actions, media, names, look))
    const lines = actions.map((action, index) => lineOf(action, found[index] ?? null))
    // The same object after `run` means that the film did not change. At most two lines are shown
    // before the closing one, which keeps to `mostLines`.
    if (content.get() === film)
      return [
        ...lines.filter((_, index) => !found[index]).slice(0, 2),
        t('assistant.nothingDone', 'Nothing was changed'),
      ]
    if (lines.length <= mostLines) return lines
    // The closing line takes one of the three places. With 5 lines, 2 are shown and "3 more"
    // follow; with 4 it is 2 and 2, so the count is at least 2.
    const count = lines.length - mostLines + 1
    return [...lines.slice(0, mostLines - 1), t('assistant.more', 'and {{count}} more changes', { count })]
  }

  const ask = useMutation({
    mutationFn: ({ request, settings }: { request: string; settings: AssistantSettings }) =>
      carryOut(request, settings),
    onSuccess: (lines, { request }) => add({ request, lines }),
    onError: (error, { request }) => {
      console.warn('[videos] The assistant changed nothing:', error)
      // A missing provider gets its own words, since asking differently would not help there.
      const line =
        error instanceof NoAIProviderError
          ? t('assistant.notConnected', 'AI is not available here yet, so nothing was changed.')
          : t('assistant.failed', 'The answer could not be used, so nothing was changed. Try other words.')
      add({ request, lines: [line], hasFailed: true })
    },
    meta: { tellsFailure: true },
  })
  return {
    turns,
    waiting: ask.isPending ? ask.variables.request : undefined,
    // Nothing is returned to wait for: `waiting` shows the trimmed request while it runs, and the
    // outcome appears in `turns`.
    ask: (request: string, settings: AssistantSettings) => ask.mutate({ request: request.trim(), settings }),
  }
}
