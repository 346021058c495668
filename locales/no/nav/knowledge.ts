export default {
  knowledge: 'Kunnskap',
  knowledgeHint: 'Dokumenter som alle, også KI, kan finne',
  wiki: 'Wiki',
  wikiHint: 'Sider som dere skriver sammen',
  wikiPage: 'Wikiside',
}
