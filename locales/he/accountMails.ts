/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'אשרו את הכתובת שלכם',
  confirmSignUpText: 'ברוכים הבאים אל {{product}}. אשרו שהכתובת הזו שלכם, והחשבון מוכן.',
  confirmAddress: 'אישור הכתובת',
  signInLink: 'קישור הכניסה שלכם',
  signInLinkText: 'פתחו את הקישור כדי להיכנס אל {{product}}. הוא עובד פעם אחת, במשך 15 דקות.',
  signIn: 'כניסה',
  newPassword: 'בחרו סיסמה חדשה',
  newPasswordText: 'מישהו ביקש סיסמה חדשה לחשבון {{product}} שלכם. אם זה לא הייתם אתם, אין צורך לעשות דבר.',
  choosePassword: 'בחירת סיסמה',
  hasAccount: 'כבר יש לכם חשבון',
  hasAccountText: 'מישהו ניסה להירשם אל {{product}} עם הכתובת הזו, שכבר יש לה חשבון. הקישור הזה מכניס אתכם.',
  noAccount: 'אין חשבון עם הכתובת הזו',
  noAccountText: 'מישהו ביקש להיכנס אל {{product}} עם הכתובת הזו, אבל אין לה חשבון. אפשר ליצור אחד.',
  createAccount: 'יצירת חשבון',
}
