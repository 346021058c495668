const text = (words, more = {}) => [{ plain_text: words, annotations: {}, ...more }]
const page = (id, title, parent) => ({
  object: 'page',
  id,
  url: `https://www.notion.so/${id}`,
  parent: parent ? { type: 'page_id', page_id: parent } : { type: 'workspace', workspace: true },
  properties: { Name: { type: 'title', title: text(title) } },
})
const pages = [page('kiln', 'Kiln book'), page('glazes', 'Glazes', 'kiln'), page('secret', 'Prices')]
const blocks = {
  kiln: [
    { id: 'a', type: 'heading_2', heading_2: { rich_text: text('Before you fire') } },
    { id: 'b', type: 'to_do', to_do: { rich_text: text('Open the window'), checked: true } },
    { id: 'list', type: 'bulleted_list_item', has_children: true, bulleted_list_item: { rich_text: text('Shelves') } },
    { id: 'glazes', type: 'child_page', child_page: { title: 'Glazes' } },
  ],
  list: [{ id: 'c', type: 'bulleted_list_item', bulleted_list_item: { rich_text: text('Washed') } }],
  glazes: [
    { id: 'table', type: 'table', has_children: true, table: { has_column_header: true } },
    {
      id: 'd',
      type: 'paragraph',
      paragraph: {
        rich_text: [...text('Two ', {}), ...text('thin', { annotations: { bold: true } }), ...text(' coats')],
      },
    },
  ],
  table: [
    { id: 'e', type: 'table_row', table_row: { cells: [text('Glaze'), text('Cone')] } },
    { id: 'f', type: 'table_row', table_row: { cells: [text('Pine'), text('6')] } },
  ],
}
const api = 'api.notion.com/v1'

/** Two pages with what lies in them, and one whose text is not shared. */
export default {
  consent: `${api}/oauth/authorize`,
  tokens: `${api}/oauth/token`,
  answers: {
    [`${api}/users/me`]: ({ email, name }) => ({ object: 'user', id: `notion ${email}`, name, type: 'bot' }),
    [`${api}/search`]: (_, _query, sent) => {
      const { query = '' } = JSON.parse(sent)
      const title = ({ properties }) => properties.Name.title[0].plain_text.toLowerCase()
      return {
        results: pages.filter((one) => title(one).includes(query.toLowerCase())),
        has_more: false,
        next_cursor: null,
      }
    },
    ...Object.fromEntries(pages.map((one) => [`${api}/pages/${one.id}`, () => one])),
    ...Object.fromEntries(
      Object.entries(blocks).map(([id, results]) => [
        `${api}/blocks/${id}/children`,
        () => ({ results, has_more: false }),
      ]),
    ),
    [`${api}/blocks/secret/children`]: () => ({ object: 'error', status: 404 }),
  },
}
