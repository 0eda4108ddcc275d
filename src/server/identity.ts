import { change, endpoint } from './endpoint'
import type { Upload } from './upload'

/** How the mall takes in new members. */
export interface InviteConfig {
  /** 1: a new member may name who invited them. */
  is_invite_register: number
  /** Whether the agreement starts accepted. */
  is_checked_agreement?: number
}

/** What a login through the messaging app gave; without a token the member has to bind a phone first. */
export interface PendingLogin {
  /** None yet where a phone number has to be bound first. */
  access_token?: string
  config?: { all_network_enable: number }
  /** The server's key of this login, for the binding. */
  key?: string
}

/** The mall's group "default": logins, phone numbers, uploads, agreements. */
export const identityApi = {
  login: endpoint<{ username: string; password: string; captcha: string }, { access_token: string }>(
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
  resetPassword: endpoint<{ mobile: string; password: string; confirm_password: string; captcha: string }, null>(
    'api/identity/forget-password',
  ),
  /** Ends a pending login. */
  bindLogin: change<{ key?: string; mobile: string; captcha: string }, { access_token: string }>('api/identity/bind'),
  /** For the member who is logged in. */
  bindPhone: change<{ key?: string; mobile: string; captcha: string }, { access_token?: string } | null>(
    'api/user/bind-phone',
  ),
  privacyPolicy: endpoint<void, { content: string; privacy_policy: string }>('api/agreement/register'),
  /** Whether members may close their account, and what that is called. */
  closingTerms: endpoint<void, { switch: number; text: string }>('api/user-setting/cancellation-setting'),
  closeAccount: change<void>('api/user-setting/cancellation-member'),
  sendCode: endpoint<{ mobile: string; is_register?: 0 }, null>('api/identity/phone-code'),
  upload: endpoint<FormData, Upload>('api/user/upload'),
}
