/** Who comes in by the link of a meeting without being let in. */
export const accessLevels = ['anyone', 'workspace', 'invited'] as const
export type MeetingAccess = (typeof accessLevels)[number]

/** People talk with each other, or some speak to many who watch. */
export const meetingFormats = ['group_call', 'webinar'] as const
export type MeetingFormat = (typeof meetingFormats)[number]

export type MeetingSettings = { access: MeetingAccess; waitingRoom: boolean; guestsAllowed: boolean }

export const accessSettings: Record<MeetingAccess, MeetingSettings> = {
  anyone: { access: 'anyone', waitingRoom: false, guestsAllowed: true },
  workspace: { access: 'workspace', waitingRoom: true, guestsAllowed: true },
  invited: { access: 'invited', waitingRoom: true, guestsAllowed: false },
}
