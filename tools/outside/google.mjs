const files = 'www.googleapis.com/drive/v3/files'
const events = 'www.googleapis.com/calendar/v3/calendars/primary/events'
/** In the list it is an hour away. Whoever looks for it alone finds that it begins now. */
const talk = (from) => ({
  id: 'shelves',
  summary: 'Shelves in oak',
  organizer: { self: true },
  start: { dateTime: new Date(Date.parse(from) + 3_600_000).toISOString() },
  end: { dateTime: new Date(Date.parse(from) + 7_200_000).toISOString() },
  conferenceData: { entryPoints: [{ entryPointType: 'video', uri: 'https://meet.google.com/oak-shelf-bay' }] },
})
const chosen = {
  glaze: { id: 'glaze', name: 'Glaze notes', mimeType: 'application/vnd.google-apps.document' },
  talk: { id: 'talk', name: 'Talk at the fair', mimeType: 'application/vnd.google-apps.presentation' },
  mark: { id: 'mark', name: 'Mark.svg', mimeType: 'image/svg+xml', size: '99' },
  sketch: { id: 'sketch', name: 'Bowl sketch.txt', mimeType: 'text/plain', size: '17' },
  prices: { id: 'prices', name: 'Price list', mimeType: 'application/vnd.google-apps.spreadsheet' },
}
const contents = {
  sketch: 'A bowl, 18 cm wide',
  mark: '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle cx="4.5" cy="4.5" r="4"/></svg>',
}

/** Where Google answers, in the words that it documents. */
export default {
  consent: 'accounts.google.com/o/oauth2/v2/auth',
  tokens: 'oauth2.googleapis.com/token',
  withdraw: 'oauth2.googleapis.com/revoke',
  answers: {
    'openidconnect.googleapis.com/v1/userinfo': ({ email, name }) => ({ sub: `google ${email}`, email, name }),
    'gmail.googleapis.com/gmail/v1/users/me/messages/send': (account, _, words) => {
      account.mailed = Buffer.from(JSON.parse(words).raw, 'base64url').toString()
      return { id: 'sent', labelIds: ['SENT'] }
    },
    [files]: () => ({ files: [] }),
    [events]: (_, { timeMin }) => ({ items: [talk(timeMin)] }),
    [`${events}/shelves`]: () => talk(new Date(Date.now() - 3_600_000).toISOString()),
    ...Object.fromEntries(
      Object.values(chosen).flatMap((file) => [
        [`${files}/${file.id}`, (_, { alt }) => (alt ? Buffer.from(contents[file.id]) : file)],
        [`${files}/${file.id}/export`, (_, { mimeType }) => Buffer.from(`${file.name} as ${mimeType}`)],
      ]),
    ),
  },
  missing: (path) =>
    path.startsWith(`${files}/`)
      ? { status: 404, body: { error: { code: 404, message: 'File not found' } } }
      : undefined,
}
