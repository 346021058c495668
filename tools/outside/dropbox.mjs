const api = 'api.dropboxapi.com/2/files'
const links = 'dl.dropboxusercontent.example'
const recipes = [
  { '.tag': 'folder', id: 'id:recipes', name: 'Recipes' },
  { '.tag': 'file', id: 'id:celadon', name: 'Celadon.txt', size: 11 },
]
const below = { '.tag': 'file', id: 'id:tenmoku', name: 'Tenmoku.txt', size: 9 }
const find = (path) => [...recipes, below].find(({ id }) => id === path)

/** A Dropbox whose top comes in two pages. */
export default {
  consent: 'www.dropbox.com/oauth2/authorize',
  tokens: 'api.dropboxapi.com/oauth2/token',
  answers: {
    'api.dropboxapi.com/2/users/get_current_account': ({ email }) => ({ account_id: `dropbox ${email}`, email }),
    'api.dropboxapi.com/2/auth/token/revoke': () => ({}),
    [`${api}/list_folder`]: (_, _query, sent) =>
      JSON.parse(sent).path === ''
        ? { entries: recipes.slice(0, 1), has_more: true, cursor: 'second' }
        : { entries: [below], has_more: false, cursor: 'end' },
    [`${api}/list_folder/continue`]: () => ({ entries: recipes.slice(1), has_more: false, cursor: 'end' }),
    [`${api}/get_metadata`]: (_, _query, sent) => find(JSON.parse(sent).path),
    [`${api}/get_temporary_link`]: (_, _query, sent) => {
      const metadata = find(JSON.parse(sent).path)
      return { metadata, link: `https://${links}/${metadata.name}` }
    },
  },
  files: { [`${links}/Celadon.txt`]: 'Iron, 1.5 %', [`${links}/Tenmoku.txt`]: 'Iron, 9 %' },
}
