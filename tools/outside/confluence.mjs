const site = 'api.atlassian.com/ex/confluence/cloud-1/wiki/api/v2'
const page = (id, title, body, parentId = null) => ({ id, title, body, parentId })
const pages = [
  page('10', 'Studio', '<p>How we work, and why.</p>'),
  page(
    '11',
    'Firing',
    '<h2>Cone 6</h2><table><tr><th>Hours</th><th>Degrees</th></tr><tr><td>4</td><td>600</td></tr></table>',
    '10',
  ),
  page('12', 'Cooling', '<ul><li>Slowly<ul><li>With the door shut</li></ul></li></ul>', '11'),
  page('13', 'Loading', '<ol><li>Plates below</li><li>Vases <strong>above</strong></li></ol>', '10'),
  page('14', 'Broken', undefined, '10'),
]
const below = (parentId) => ({
  results: pages.filter((one) => one.parentId === parentId).map(({ id, title }) => ({ id, title, status: 'current' })),
  _links: {},
})

/** A space with a tree of pages, of which one cannot be read. */
export default {
  consent: 'auth.atlassian.com/authorize',
  tokens: 'auth.atlassian.com/oauth/token',
  answers: {
    'api.atlassian.com/me': ({ email, name }) => ({ account_id: `atlassian ${email}`, email, name }),
    'api.atlassian.com/oauth/token/accessible-resources': () => [
      { id: 'cloud-1', name: 'Halden', url: 'https://halden.atlassian.net', scopes: ['read:page:confluence'] },
    ],
    [`${site}/spaces`]: (_, { cursor, keys }) => {
      const all = [
        { id: '1', key: 'STUDIO', name: 'Studio', homepageId: '10' },
        { id: '2', key: 'SHOP', name: 'Shop', homepageId: '20' },
      ].filter(({ key }) => !keys || keys === key)
      // They come in two parts.
      return cursor || keys
        ? { results: all.slice(keys ? 0 : 1), _links: {} }
        : { results: all.slice(0, 1), _links: { next: '/wiki/api/v2/spaces?cursor=second' } }
    },
    [`${site}/spaces/1/pages`]: () => below(null),
    [`${site}/spaces/2/pages`]: () => ({ results: [], _links: {} }),
    ...Object.fromEntries(
      pages.flatMap(({ id, title, body, parentId }) => [
        [`${site}/pages/${id}/children`, () => below(id)],
        [
          `${site}/pages/${id}`,
          () =>
            body === undefined
              ? { errors: [{ status: 500 }] }
              : {
                  id,
                  title,
                  parentId,
                  spaceId: '1',
                  body: { view: { value: body } },
                  _links: { webui: `/spaces/STUDIO/pages/${id}` },
                },
        ],
      ]),
    ),
  },
}
