import * as v from 'valibot'
import { logUse } from '~/backend/functions/core/ai/logUse'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { takeToday } from '~/backend/server/limits'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { admit, chatFields, isSwitchedOff } from './chat/admit'
import { readBotFor } from './chat/readBot'

const ofMachine = limiter(10, 60_000)
const body = v.object({ ...chatFields, text: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1500)) })
/** Of the service itself, for bots that have none of their own. */
const usualVoice = '21m00Tcm4TlvDq8ikWAM'

/** Reads an answer of the chat aloud. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const { place } = await admit(call, asked)
  const key = process.env.ELEVENLABS_API_KEY
  if (!key || isSwitchedOff(place)) throw new FunctionProblem(503, 'Answers can’t be read aloud here')
  if (
    !ofMachine.take(`${place.id} ${call.from}`) ||
    !(await takeToday(call.backend.database, 'answersAloudInDay', place.id))
  ) {
    throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  }
  const bot = await call.asService((sql) => readBotFor(sql, place.id, asked.botId))
  const voice = jsonText(jsonObject(bot?.config).voice_id) || usualVoice
  const [start, model] = [performance.now(), 'eleven_multilingual_v2']
  const answer = await sendOutside(
    { title: 'ElevenLabs' },
    {
      url: `https://api.elevenlabs.io/v1/text-to-speech/${encodeURIComponent(voice)}`,
      method: 'POST',
      headers: { 'xi-api-key': key, 'content-type': 'application/json', accept: 'audio/mpeg' },
      body: JSON.stringify({ text: asked.text, model_id: model }),
    },
  ).catch(() => undefined)
  logUse(call.backend.database, {
    workspaceId: place.id,
    userId: null,
    feature: 'webchat-speech',
    service: 'speech',
    model,
    tokens: { input: 0, output: 0 },
    credits: 0,
    start,
    problem: answer?.ok ? undefined : `The voice service answered ${answer?.status ?? 'nothing'}`,
  })
  if (!answer?.ok) throw new FunctionProblem(502, 'This answer could not be read aloud')
  return new Response(answer.body, { headers: { 'content-type': 'audio/mpeg', 'cache-control': 'no-store' } })
})
