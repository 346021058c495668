import { typedList } from '~/packages/core/languages/typedList'
import { text } from '~/packages/core/text'
import { namedIn } from '~/shared/records/namedIn'
import { ticketStatuses } from '~/shared/tickets/ticket'

export type DefaultStage = { name: string; color: string; is_terminal: boolean; is_closed: boolean }

const blue = '#3b82f6'
const teal = '#06b6d4'
const green = '#22c55e'
const amber = '#f59e0b'
const purple = '#a855f7'
const pink = '#ec4899'
const grey = '#6b7280'
const palette = [blue, teal, green, amber, purple, pink]

/** Colours for stages, as they are offered. */
export const stageColors = [...palette, '#ef4444', '#f97316', '#84cc16', '#14b8a6', '#6366f1', grey]

const known: Record<string, Omit<DefaultStage, 'name'> | undefined> = {
  new: { color: blue, is_terminal: false, is_closed: false },
  open: { color: teal, is_terminal: false, is_closed: false },
  'in progress': { color: amber, is_terminal: false, is_closed: false },
  waiting: { color: purple, is_terminal: false, is_closed: false },
  pending: { color: purple, is_terminal: false, is_closed: false },
  resolved: { color: green, is_terminal: true, is_closed: false },
  closed: { color: grey, is_terminal: true, is_closed: true },
  done: { color: grey, is_terminal: true, is_closed: true },
}

/** What these are called in the language of whoever types them. */
const names = {
  new: ticketStatuses.new.label,
  open: ticketStatuses.open.label,
  'in progress': ticketStatuses.in_progress.label,
  waiting: ticketStatuses.on_hold.label,
  pending: ticketStatuses.pending.label,
  resolved: ticketStatuses.resolved.label,
  closed: ticketStatuses.closed.label,
  done: text('common:done', 'Done'),
}

/** Reads "New, In progress, Done". Names that everybody uses bring their colour and their meaning. */
export const parseDefaultStages = (text: string): DefaultStage[] =>
  typedList(text).map((name, index) => ({
    name,
    ...(known[namedIn(names, name) ?? name.toLowerCase()] ?? {
      color: palette[index % palette.length] ?? blue,
      is_terminal: false,
      is_closed: false,
    }),
  }))
