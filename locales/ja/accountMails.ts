/** What the server writes to people who can't sign in yet. */
export default {
  confirmSignUp: 'メールアドレスの確認',
  confirmSignUpText:
    '{{product}} へようこそ。このアドレスがご自分のものであることを確認すると、アカウントを使えるようになります。',
  confirmAddress: 'アドレスを確認',
  signInLink: 'ログイン用リンク',
  signInLinkText: 'このリンクを開くと {{product}} にログインできます。15分以内に一度だけ使えます。',
  signIn: 'ログイン',
  newPassword: '新しいパスワードを選ぶ',
  newPasswordText:
    '{{product}} アカウントの新しいパスワードがリクエストされました。心当たりがない場合、何もする必要はありません。',
  choosePassword: 'パスワードを選ぶ',
  hasAccount: 'すでにアカウントをお持ちです',
  hasAccountText:
    'このアドレスで {{product}} に登録しようとした人がいますが、すでにアカウントがあります。このリンクでログインできます。',
  noAccount: 'このアドレスのアカウントはありません',
  noAccountText:
    'このアドレスで {{product}} にログインしようとした人がいますが、アカウントがありません。新しく作成できます。',
  createAccount: 'アカウントを作成',
}
