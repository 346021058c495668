const drive = 'graph.microsoft.com/v1.0/me/drive'
const links = 'files.onedrive.example'
const file = (id, name) => ({
  id,
  name,
  size: name.length,
  webUrl: `https://onedrive.example/${id}`,
  file: { mimeType: 'text/plain' },
  '@microsoft.graph.downloadUrl': `https://${links}/${id}`,
})
const firings = [file('cone6', 'Cone 6.txt'), file('raku', 'Raku.txt'), file('broken', 'Broken.txt')]
const more = `https://${drive}/items/firings/children?$skiptoken=second`

const inbox = 'graph.microsoft.com/v1.0/me/mailFolders/inbox/messages/delta'
const person = (name, address) => ({ emailAddress: { name, address } })
const letter = (id, receivedDateTime, more = {}) => ({
  id,
  subject: 'Salt glaze',
  from: person('Ingrid Solberg', 'ingrid@nordhem.example'),
  toRecipients: [person('Kari Lunde', 'kari@outside.example')],
  body: { contentType: 'html', content: '<p>Salt at 1260 degrees</p>' },
  receivedDateTime,
  internetMessageId: `<${id}@nordhem.example>`,
  conversationId: 'salt',
  ...more,
})
/** The newest first: an answer before the mail that it answers, and one that nobody can read. */
const firstPage = () => [
  letter('answer', new Date().toISOString(), {
    internetMessageHeaders: [{ name: 'In-Reply-To', value: '<question@nordhem.example>' }],
    hasAttachments: true,
  }),
  { id: 'broken', subject: 'Broken' },
]

/** A mailbox that comes in two pages, and later tells of one more mail and of one that was read. */
function changedMail(_, { $skiptoken, $deltatoken }) {
  const link = (token) => `https://${inbox}?${token}`
  if ($skiptoken) {
    return {
      value: [letter('question', '2026-01-05T09:00:00Z', { isRead: true })],
      '@odata.deltaLink': link('$deltatoken=first'),
    }
  }
  if (!$deltatoken) return { value: firstPage(), '@odata.nextLink': link('$skiptoken=second') }
  const news =
    $deltatoken === 'first'
      ? [
          letter('later', new Date().toISOString(), { subject: 'Ash', conversationId: 'ash' }),
          { id: 'answer', isRead: true },
        ]
      : []
  return { value: news, '@odata.deltaLink': link('$deltatoken=next') }
}

/** A OneDrive with a folder that comes in two pages and holds a file that cannot be read, and a folder within it. */
export default {
  consent: 'login.microsoftonline.com/common/oauth2/v2.0/authorize',
  tokens: 'login.microsoftonline.com/common/oauth2/v2.0/token',
  answers: {
    'graph.microsoft.com/v1.0/me': ({ email, name }) => ({
      id: `microsoft ${email}`,
      displayName: name,
      userPrincipalName: email,
    }),
    [inbox]: changedMail,
    'graph.microsoft.com/v1.0/me/messages/answer': () => letter('answer', new Date().toISOString(), { isRead: true }),
    'graph.microsoft.com/v1.0/me/messages/answer/attachments': () => ({
      value: [
        { name: 'Cones.txt', contentType: 'text/plain', contentBytes: Buffer.from('Cone 10').toString('base64') },
      ],
    }),
    'graph.microsoft.com/v1.0/me/sendMail': (account, _, raw) => {
      // `/behaviour` tells of it.
      account.mailed = Buffer.from(raw, 'base64').toString()
      return { accepted: true }
    },
    [`${drive}/root/children`]: () => ({
      value: [{ id: 'firings', name: 'Firings', folder: { childCount: 4 } }, file('note', 'Note.txt')],
    }),
    [`${drive}/items/firings/children`]: (_, { $skiptoken }) =>
      $skiptoken
        ? { value: [firings[2], { id: 'wood', name: 'Wood kiln', folder: {} }] }
        : { value: firings.slice(0, 2), '@odata.nextLink': more },
    [`${drive}/items/wood/children`]: () => ({ value: [file('ash', 'Ash glaze.txt')] }),
    ...Object.fromEntries(
      [...firings, file('ash', 'Ash glaze.txt'), file('note', 'Note.txt')].map((one) => [
        `${drive}/items/${one.id}`,
        () => one,
      ]),
    ),
  },
  files: {
    [`${links}/cone6`]: '1222 degrees',
    [`${links}/raku`]: 'Fast and hot',
    [`${links}/ash`]: 'Beech',
    [`${links}/note`]: 'Buy cobalt',
  },
}
