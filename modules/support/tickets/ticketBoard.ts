import type { ListedTicket } from './ticketsData'

export type TicketColumn = { tickets: ListedTicket[]; count: number }

/** The loaded cards by the status or the stage in which they stand. */
export type TicketBoard = Record<string, TicketColumn>

/** Where a ticket belongs in a column: the newest comes first. */
export function placeInColumn(ticket: ListedTicket, tickets: ListedTicket[]): number {
  const others = tickets.filter(({ id }) => id !== ticket.id)
  const place = others.findIndex((one) =>
    one.created_at === ticket.created_at ? one.id > ticket.id : one.created_at < ticket.created_at,
  )
  return place === -1 ? others.length : place
}

/** The board after a ticket was put into another column, with the numbers of both. */
export function moveOnBoard(board: TicketBoard, id: string, to: string): TicketBoard {
  const [from, column] = Object.entries(board).find(([, { tickets }]) => tickets.some((one) => one.id === id)) ?? []
  const ticket = column?.tickets.find((one) => one.id === id)
  if (from === undefined || !column || !ticket || from === to) return board
  const rest = column.tickets.filter((one) => one.id !== id)
  const next = { ...board, [from]: { tickets: rest, count: Math.max(0, column.count - 1) } }
  const target = board[to]
  if (!target) return next
  const place = placeInColumn(ticket, target.tickets)
  // One that belongs below all loaded cards appears with those.
  const isSeen = place < target.tickets.length || target.tickets.length >= target.count
  const tickets = isSeen ? target.tickets.toSpliced(place, 0, ticket) : target.tickets
  return { ...next, [to]: { tickets, count: target.count + 1 } }
}
