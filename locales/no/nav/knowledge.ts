export default {
  knowledge: 'Kunnskap',
  knowledgeHint: 'Dokumenter som alle, også KI, kan finne',
}
