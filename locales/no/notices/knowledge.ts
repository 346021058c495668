export default {
  pageIngested: '{{count}} side er lest inn i kunnskapsbasen',
  pagesIngested: '{{count}} sider er lest inn i kunnskapsbasen',
  pagesIngestedInPart: '{{count}} sider er lest inn. Kjør på nytt for å hente resten.',
  mailNotDelivered: 'E-posten kunne ikke leveres: {{title}}',
  emailNotDelivered: 'E-posten kunne ikke leveres: {{title}}',
}
