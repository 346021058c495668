const api = 'api.dropboxapi.com/2/files'
const links = 'dl.dropboxusercontent.example'
const contents = {
  celadon: ['Celadon.txt', 'Iron, 1.5 %'],
  kiln: [
    'Kiln.svg',
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M1 9V4a3 3 0 0 1 7 0v5z"/></svg>',
  ],
  orders: ['Orders.csv', 'Bowl,12\nCup,30\n'],
  tenmoku: ['Tenmoku.txt', 'Iron, 9 %'],
  shino: ['Shino.txt', 'Feldspar'],
}
const file = (id) => {
  const [name, content] = contents[id]
  return { '.tag': 'file', id: `id:${id}`, name, size: content.length, server_modified: '2026-05-14T10:00:00Z' }
}
const top = [{ '.tag': 'folder', id: 'id:recipes', name: 'Recipes' }, file('orders'), file('celadon'), file('kiln')]
const recipes = [file('tenmoku'), file('shino')]
const find = (sent) => {
  const { path } = JSON.parse(sent)
  return [...top, ...recipes].find(({ id }) => id === path)
}

/** A Dropbox whose top comes in two pages. */
export default {
  consent: 'www.dropbox.com/oauth2/authorize',
  tokens: 'api.dropboxapi.com/oauth2/token',
  answers: {
    'api.dropboxapi.com/2/users/get_current_account': ({ email }) => ({ account_id: `dropbox ${email}`, email }),
    'api.dropboxapi.com/2/auth/token/revoke': () => ({}),
    [`${api}/list_folder`]: (_, _query, sent) =>
      JSON.parse(sent).path === ''
        ? { entries: top.slice(0, 2), has_more: true, cursor: 'second' }
        : { entries: recipes, has_more: false, cursor: 'end' },
    [`${api}/list_folder/continue`]: () => ({ entries: top.slice(2), has_more: false, cursor: 'end' }),
    [`${api}/get_metadata`]: (_, _query, sent) => find(sent),
    [`${api}/get_temporary_link`]: (_, _query, sent) => {
      const metadata = find(sent)
      return metadata && { metadata, link: `https://${links}/${metadata.name}` }
    },
  },
  missing: (path) => (path.startsWith(api) ? { status: 409, body: { error_summary: 'path/not_found/' } } : undefined),
  files: Object.fromEntries(Object.values(contents).map(([name, content]) => [`${links}/${name}`, content])),
}
