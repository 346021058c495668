import type { InvitingEvent } from './sendInvitation'

/** What somebody outside typed to book an event. */
export type Booked = { guest_name: string | null; notes: string | null }

/** An event as mails to people outside tell of it: anybody can have typed their address, and no words of theirs go there in the name
    of the company. */
export const forOutside = (event: InvitingEvent, booked: Booked | null | undefined): InvitingEvent => ({
  ...event,
  title: booked?.guest_name ? event.title.replace(`: ${booked.guest_name}`, '') : event.title,
  notes: booked?.notes ? event.notes?.replace(booked.notes, '') : event.notes,
})
