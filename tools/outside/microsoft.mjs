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
