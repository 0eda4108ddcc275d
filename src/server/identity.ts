import { change, endpoint, posted } from './endpoint'
import type { Upload } from './upload'

/** Settings for new members. */
export interface InviteConfig {
  /** 1: new members may name their inviter. */
  is_invite_register: number
  /** Whether the agreement is ticked from the start. */
  is_checked_agreement?: number
}

/** The result of a login through the messaging app. */
export interface PendingLogin {
  /** Missing if the member has to bind a phone number first. */
  access_token?: string
  /** `all_network_enable` 1: a login without a token needs a phone number. */
  config?: { all_network_enable: number }
  /** Identifies this login when the phone number is bound. */
  key?: string
}

/** Logins, phone numbers, uploads and agreements. */
export const identityApi = {
  login: posted<{ username: string; password: string; captcha: string }, { access_token: string }>(
    'api/identity/login',
  ),
  messagingAppLogin: endpoint<
    { code: string; mall_id?: number | string; share_user_id: string; activity_id: string },
    PendingLogin
  >('api/identity/auth-login'),
  inviteSettings: endpoint<void, InviteConfig>('api/identity/invite-config'),
  register: change<{
    mobile: string
    password: string
    confirm_password: string
    captcha: string
    invite_mobile: string
  }>('api/identity/register'),
  resetPassword: posted<{ mobile: string; password: string; confirm_password: string; captcha: string }, null>(
    'api/identity/forget-password',
  ),
  /** Binds a phone number and completes a login. */
  bindLogin: change<{ key?: string; mobile: string; captcha: string }, { access_token: string }>('api/identity/bind'),
  /** Binds a phone number to the account that is logged in. */
  bindPhone: change<{ key?: string; mobile: string; captcha: string }, { access_token?: string } | null>(
    'api/user/bind-phone',
  ),
  privacyPolicy: endpoint<void, { content: string; privacy_policy: string }>('api/agreement/register'),
  /** Whether members may close their account, and the button's caption. */
  closingTerms: endpoint<void, { switch: number; text: string }>('api/user-setting/cancellation-setting'),
  closeAccount: change<void>('api/user-setting/cancellation-member', 'GET'),
  sendCode: posted<{ mobile: string; is_register?: 0 }, null>('api/identity/phone-code'),
  upload: posted<FormData, Upload>('api/user/upload'),
}
