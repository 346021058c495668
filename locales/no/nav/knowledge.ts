export default {
  askAi: 'Spør KI',
  askAiHint: 'Svar fra det bedriften har skrevet ned',
  knowledge: 'Kunnskap',
  knowledgeHint: 'Dokumenter som alle, også KI, kan finne',
  wiki: 'Wiki',
  wikiHint: 'Sider som dere skriver sammen',
  wikiPage: 'Wikiside',
}
