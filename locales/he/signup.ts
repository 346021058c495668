import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'יוצרים חשבון',
  submit: 'יצירת חשבון',
  known: 'יש לכם חשבון?',
  name: 'השם שלכם',
  nameMissing: 'לפי השם קולגות מזהים אתכם',
  checkEmailVerify: 'בדקו את הדואר כדי לאשר את החשבון',
  verificationSent: 'שלחנו קישור אל {{email}}. פתחו אותו, והעמוד הזה ימשיך לבד.',
  verificationSentAgain: 'מייל אישור חדש נשלח. בדקו את תיבת הדואר.',
  backToInvitation: 'חזרה להזמנה',
  otherAddress: 'שימוש בכתובת אחרת',
  confirmed: 'הכתובת שלכם אושרה',
  confirmedElsewhere: 'היא אושרה במכשיר אחר. היכנסו כדי להמשיך כאן.',
})
