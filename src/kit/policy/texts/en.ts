/*
 * Supplies the English privacy policy and user agreement as data, with the developer's name,
 * support address and software list filled in once, when the module loads. `usePolicyText` imports
 * it on demand and reads the export by the name `policyText`; `PolicyDocument` then draws each
 * array element as a block. It cuts an element at `**` and makes every second piece bold, so the
 * marks must come in pairs within one element. The element's text is also its React key, so no two
 * in one array may be equal. Line breaks in the template strings belong to the text, so indenting
 * a continued line would add spaces.
 */
import { DEVELOPER_NAME, SUPPORT_EMAIL } from '@/constants/settings'
import type { PolicyText } from '@/kit/policy/policy-text'
import { softwareLines } from '@/kit/policy/software'

/**
 * An optional phrase that brings its own comma and space, so the texts put it straight after the
 * word “developer” with no space between. With the name `X` the opening reads “an independent
 * developer, X (“we”)”; with an empty name `&&` hands back the empty string and it reads “an
 * independent developer (“we”)”. The constant has to be a string for this: `undefined` would pass
 * through `&&` as well and be printed as a word. Three sections use the phrase: the first of each
 * document and the contact section, where a full stop follows it directly, so it must not end in
 * punctuation.
 */
const developer = DEVELOPER_NAME && `, ${DEVELOPER_NAME}`
/**
 * Works like `developer`, but sits in the middle of a sentence and so carries a comma at both
 * ends. With the address `A` the contact section reads “Use the Contact us page, or write to A, to
 * view”; with an empty one it reads “Use the Contact us page to view”, and the space before “to”
 * comes from the section itself. The phrase holds both of its `**` marks, so they appear or vanish
 * as a pair: with an address the section splits into three pieces and the middle one is bold,
 * without it there is a single plain piece. Only the privacy policy uses it.
 */
const mail = SUPPORT_EMAIL && `, or write to **${SUPPORT_EMAIL}**,`

export const policyText: PolicyText = {
  effective: 'Effective since 2021/10/23',
  updated: { privacy: 'Last updated 2026/11/17', agreement: 'Last updated 2025/06/01' },
  privacy: [
    `Nomra (“the app”) is provided by an independent developer${developer} (“we”). This policy explains how we collect, use, store and protect your personal information.`,
    `1. Collection and use. We collect only what a feature needs, and use it as follows:
(1) Your account. When you register or sign in, we collect the **phone number** or **e-mail address** that you enter, and your nickname and avatar. Your password leaves the device only as a one-way digest, so we never receive the password itself. Only if you choose to sign in with, or bind, a WeChat, Apple or Huawei account do we receive your **account identifier** and nickname from that platform, and with them your **e-mail address** (Apple, Huawei) or your avatar, gender and region (WeChat). A **postal address** is stored only if you enter one.
(2) Your record. The works, dates, ratings, labels, lists, notes and tickets that you add are kept on your device and, once you are signed in, synchronised with our server, so that you can use several devices and restore your record. Pictures that you choose for your avatar, covers, notes and tickets, and backups that you store in the cloud, are uploaded to our storage; anyone who knows a picture’s address can open it. **Your nickname, avatar and follow counts, and the notes, comments and lists that you publish, can be seen by other users.**
(3) Outside services that you use. When you search for a work, the search words are sent to outside catalogues such as Douban and TMDB, without your account information; in the browser our server passes these requests on. Covers are loaded from the catalogues’ own picture servers. When you recognise text in a photo, import a record from another platform, play a video from a cloud drive or create an AI poster, what the feature needs is sent to the service in question.`,
    `2. Sharing. We do not disclose, sell, rent or transfer your personal information to anyone without your consent, except where:
(1) you choose to publish or share it yourself;
(2) the law, a court or an authority acting under the law requires it;
(3) it is necessary to protect the life or property of you, other users or the public.`,
    `3. Security. Sign-in tokens and the API keys that you enter are kept only in the device’s secure storage; in the browser they are encrypted with a key that cannot be exported. The server stores only salted digests of passwords and checks who is asking at every request for your record. No system is perfectly secure: if an incident affects you, we will tell you promptly.`,
    `4. Viewing and correcting. After registering, you can view and correct your information under User Setting, which opens from the Me tab, and you can export your record. Where necessary we first verify your identity. We keep your information for as long as you have an account. When you deactivate it, the account, the synchronised record and the pictures and backups that you uploaded are deleted from our server. What is on your device stays there, also after signing out, until you remove the app or its data.`,
    `5. Device permissions. The app asks for these permissions only when you use a feature that needs them:
(1) **Storage and photos**: for adding and editing records, editing your profile, and exporting. If you refuse, you cannot choose or save pictures; everything else keeps working.
(2) **Camera**: for scanning codes and taking pictures. If you refuse, you cannot scan or take pictures; everything else keeps working.
The app does not ask for notifications, your location or your contacts. You can change permissions at any time in the system settings.`,
    `Sensor information: when you take a picture, the camera component checks whether the device has an **accelerometer** and follows the device’s orientation to turn the picture upright. This information is neither stored nor uploaded.`,
    `6. Outside software in the app. The following components process personal information only when you use their feature; the browser version does not contain them:
(1) WeChat SDK: for signing in and sharing with WeChat; processes **device information** and your **WeChat identifier**. It starts only after you have agreed to this policy.
(2) Sign in with Apple and Huawei ID: for signing in and binding; process your **account identifier**, nickname and **e-mail address**.
(3) Cloud drive SDK: for playing videos from your own cloud drive once you have allowed it; processes your **cloud drive identifier** and the playing position.
The app also uses the following open-source software. It runs on your device and sends none of your personal information to its makers:
${softwareLines('en', ': ')}`,
    `Contact. Nomra is made by an independent developer${developer}. Use the Contact us page${mail} to view, copy, correct or delete your personal information, to withdraw your consent, or to ask or complain about this policy.`,
  ],
  agreement: [
    `Nomra (“the app”) is provided by an independent developer${developer} (“we”). By using the app you confirm that you have read and accept this agreement.`,
    `1. Protection of minors. The app is meant for adults. Minors may use it only with the consent and under the supervision of a guardian. Guardians who find that a minor has given us personal information without consent can ask us to delete it.`,
    `2. Your content and authors’ rights. You hold the rights to what you publish, and you are responsible for it. **Do not publish protected work of others.** We remove content after a substantiated complaint or when it is unlawful. You are liable for damage that your content causes to others or to us.`,
    `3. Deactivating your account. You can do so in the app at any time: Me tab › settings button at the top right › User Setting › Deactivate Account. **The account and the synchronised record are then deleted and cannot be restored.**`,
    `4. Changes. We may revise and republish this agreement at any time. By continuing to use the app after a change you accept the new agreement.`,
  ],
}
