export default {
  askAi: 'Spør KI',
  askAiHint: 'Svar fra det bedriften har skrevet ned',
  confluenceServes: 'Sider fra Confluence i wikien',
  confluenceAccess: 'Områdene og sidene som du kan lese',
  notionServes: 'Sider fra Notion i wikien',
  notionAccess: 'Sidene som du velger der',
  knowledge: 'Kunnskap',
  knowledgeHint: 'Dokumenter som alle, også KI, kan finne',
  wiki: 'Wiki',
  wikiHint: 'Sider som dere skriver sammen',
  wikiPage: 'Wikiside',
}
