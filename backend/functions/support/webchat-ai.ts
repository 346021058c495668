import { letterToVisitor } from '~/backend/server/mail/letterTo'
import * as v from 'valibot'
import { letterIn } from '~/packages/core/languages/letterIn'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter, sharedLimiter } from '~/backend/server/limiter'
import { admit, type Admitted, brandingOf, chatFields, isSwitchedOff } from './chat/admit'
import { answerCustomer, nothingFor, type CustomerAnswer } from './chat/answerCustomer'
import { addressIn, beginChat, type Chat, keepLine, noteLead, noteVisitor, openChat } from './chat/keepChat'
import { readBotFor, type Bot } from './chat/readBot'
import { readWaiting } from './chat/readWaiting'
import { widgetWords } from './chat/widgetWords'

const minute = 60_000
const ofMachine = limiter(20, minute)
const ofWorkspace = sharedLimiter('chat of a website', 5000, 24 * 60 * minute)
/** One alone can't use up what all visitors have in a day. */
const dayOfMachine = sharedLimiter('chat of a machine', 300, 24 * 60 * minute)
/** Several people of one office may have the chat open, and each asks for news every few seconds. */
const looks = limiter(600, minute)

const word = v.fallback(v.optional(v.pipe(v.string(), v.maxLength(2000))), undefined)
const visitorContext = v.fallback(v.object({ visitorId: word, pageUrl: word, utmSource: word }), {})
const said = v.object({ role: v.string(), content: v.pipe(v.string(), v.maxLength(20_000)) })
const body = v.object({
  ...chatFields,
  /** Whoever knows it goes on with the conversation. */
  conversationId: v.nullish(v.pipe(v.string(), v.uuid())),
  messages: v.optional(v.pipe(v.array(said), v.maxLength(500)), []),
  visitorContext: v.optional(visitorContext, {}),
  validateOnly: v.optional(v.boolean(), false),
  pollReplies: v.optional(v.boolean(), false),
  /** What a visitor does without a word. */
  event: v.optional(v.picklist(['page_view', 'widget_open', 'person_wanted'])),
  skipLogging: v.optional(v.boolean(), false),
})
type Asked = v.InferOutput<typeof body>

const colleaguesThere = (call: FunctionCall, workspaceId: string) =>
  call.asService(async (sql) => {
    const [there] = await sql.query<{ isThere: boolean }>('select internal.has_helper($1) as "isThere"', [workspaceId])
    return there?.isThere === true
  })

/** Whether the chat opens here, and how it looks. */
async function validate(call: FunctionCall, { place }: Admitted, bot: Bot | undefined) {
  if (!bot || isSwitchedOff(place)) return { _widgetDisabled: true as const }
  return {
    _branding: brandingOf(place),
    _humanAvailable: await colleaguesThere(call, place.id),
    _speech: Boolean(process.env.ELEVENLABS_API_KEY),
    _words: widgetWords(letterIn(call.request.headers.get('accept-language'))),
  }
}

async function note(
  call: FunctionCall,
  { place }: Admitted,
  bot: Bot,
  { event, visitorContext: visitor, conversationId }: Asked,
) {
  await call.asService(async (sql) => {
    if (event === 'person_wanted') {
      if (!conversationId) return
      await openChat(sql, place.id, conversationId)
      await sql.query('select internal.call_for_helper($1)', [conversationId])
      return
    }
    const isView = event === 'page_view'
    await sql.query('select internal.count_for_bot($1, opens => $2, views => $3)', [
      bot.id,
      isView ? 0 : 1,
      isView ? 1 : 0,
    ])
    await noteVisitor(sql, bot.id, visitor, isView ? 1 : 0, call.place)
  })
  return { noted: true as const }
}

/** Writes down what a visitor says. */
async function hear(call: FunctionCall, { place, intakeId }: Admitted, bot: Bot, asked: Asked, question: string) {
  const { visitorContext: visitor } = asked
  return call.asService(async (sql) => {
    const about = { agent_name: bot.name, bot_id: bot.id, visitor_id: visitor.visitorId, intake_link: intakeId }
    const chat = asked.conversationId
      ? await openChat(sql, place.id, asked.conversationId)
      : await beginChat(sql, place.id, about)
    await keepLine(sql, chat.id, 'Visitor', question)
    await noteVisitor(sql, bot.id, visitor, 0, call.place)
    await sql.query(
      `insert into ai_bot_events (bot_id, workspace_id, event_type, visitor_id, metadata) values ($1, $2, 'message_sent', $3, $4)`,
      [bot.id, place.id, visitor.visitorId ?? null, { user_message: question.slice(0, 1000) }],
    )
    await sql.query('select internal.count_for_bot($1, messages => 1)', [bot.id])
    const own = { workspaceId: place.id, botId: bot.id, chat, visitorId: visitor.visitorId, said: question }
    const isLead = await noteLead(sql, own)
    const address = await addressIn(sql, chat.id)
    if (isLead) {
      await sql.query('select internal.call_for_helper($1)', [chat.id])
      await letterToVisitor(sql, place.id, address ?? '', call.request.headers.get('accept-language'))
    }
    if (isTaken(chat)) await sql.query('select internal.call_holder($1)', [chat.id])
    return { chat, isLead, address, isTaken: isTaken(chat) }
  })
}

const isTaken = ({ metadata }: Chat) => Boolean(metadata?.human_takeover)

const thanksFor = ({ request }: FunctionCall, address: string): CustomerAnswer => ({
  reply: letterIn(request.headers.get('accept-language')).t(
    'letters:chat.thanks',
    'Thank you, I have passed your address on. We write to {{address}}.',
    { address },
  ),
  sources: [],
  retrievalMethod: 'none',
})

/** An address that comes alone is an answer, and no question. */
const isOnlyAddress = (question: string) => question.split(/\s+/).filter((part) => !part.includes('@')).length < 5

async function answer(call: FunctionCall, admitted: Admitted, bot: Bot, asked: Asked) {
  const question = asked.messages
    .findLast(({ role }) => role === 'user')
    ?.content.trim()
    .slice(0, 4000)
  if (!question) throw new FunctionProblem(400, 'The message is empty')
  const { place, isColleague } = admitted
  const messages = asked.messages.slice(-30)
  if (isColleague) {
    const tried = await answerCustomer(call, place.id, bot, messages)
    return { conversationId: asked.conversationId ?? crypto.randomUUID(), ...tried }
  }
  const { chat, isLead, address, isTaken: isHeld } = await hear(call, admitted, bot, asked, question)
  if (isHeld) return { conversationId: chat.id, reply: '', humanTakeover: true }
  const isThanked = isLead && address !== null && isOnlyAddress(question)
  const found = isThanked ? thanksFor(call, address) : await answerCustomer(call, place.id, bot, messages)
  const written = !isThanked && address && found.retrievalMethod === 'none' ? nothingFor(call, address) : found
  const isSaid = await call.asService(async (sql) => {
    // A colleague may have taken over while the AI was writing.
    if (isTaken(await openChat(sql, place.id, chat.id))) return false
    await keepLine(sql, chat.id, 'AI', written.reply)
    return true
  })
  if (!isSaid) return { conversationId: chat.id, reply: '', humanTakeover: true }
  const isHelpless = written.retrievalMethod === 'none' && !isThanked
  return { conversationId: chat.id, ...written, _humanAvailable: isHelpless && (await colleaguesThere(call, place.id)) }
}

/** The chat with customers: it opens, answers from what the company has written, and brings what colleagues write. */
export default edgeFunction(async (call): Promise<object> => {
  const asked = await readBody(call.request, body)
  if (!looks.take(`${asked.workspaceId} ${call.from}`))
    throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const admitted = await admit(call, asked)
  const { place, isColleague } = admitted
  if (asked.pollReplies) {
    const id = asked.conversationId
    return id ? call.asService((sql) => readWaiting(sql, place.id, id)) : { replies: [] }
  }
  const bot = await call.asService((sql) => readBotFor(sql, place.id, asked.botId))
  if (asked.validateOnly) return validate(call, admitted, bot)
  if (!bot || (isSwitchedOff(place) && !isColleague)) return { _widgetDisabled: true, reply: '' }
  if (asked.event) return isColleague ? {} : note(call, admitted, bot, asked)
  const machine = `${place.id} ${call.from}`
  if (!ofMachine.take(machine)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const { database } = call.backend
  if (!(await dayOfMachine.take(database, machine)) || !(await ofWorkspace.take(database, place.id))) {
    throw new FunctionProblem(429, 'You have sent a lot today. Continue tomorrow')
  }
  return answer(call, admitted, bot, asked)
})
