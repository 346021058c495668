const given: [tag: string, type: string, title: string, names: string, company: string, year: string][] = [
  ['Hal24', 'report', 'Firing log 2024', '', 'Halden Ceramics', '2024'],
  ['Nor25', 'report', 'Spring range: opening weeks and stores', '', 'Nordhem Living', '2025'],
  ['Kel20', 'book', 'Slow kilns', 'Kell, Ana', '', '2020'],
  ['Mos19', 'book', 'Ash glazes of the north', 'Moss, Ben; Kell, Ana', '', '2019'],
  ['Lie22', 'article', 'What the cones tell', 'Lie, Synne', '', '2022'],
  ['Eek21', 'website', 'Safe food glazes', 'Eek, Jan', '', '2021'],
]

/** What the documents of the workspace cite. */
export const sources = given.map(([tag, type, title, author, corporateAuthor, year]) => ({
  tag,
  type,
  title,
  author,
  corporateAuthor,
  year,
  publisher: type === 'book' ? 'Ovn' : '',
}))
