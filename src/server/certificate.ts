import { type Amount, endpoint } from './endpoint'

interface Element {
  /** 1: it is drawn. */
  is_show: number
  left: Amount
  top: Amount
  /** A side, or the diameter. */
  size?: Amount
  width?: Amount
  height?: Amount
  /** Half of what is drawn. */
  font?: Amount
  color?: string
  url?: string
  text?: string
}

export type CertificateLayout = Partial<
  Record<
    'bg_pic' | 'pic' | 'head' | 'nickname' | 'mobile' | 'certificate_code' | 'desc' | 'user_level' | 'qr_code',
    Element
  >
>

/** How a certificate looks, in the pixels of a picture of 750 by 1334. */
export interface CertificateTemplate {
  id: number
  /** Shown where one is chosen. */
  bg_pic: string
  value: CertificateLayout
}

export interface CertificateHolder {
  id: number
  level_text: string
  h5_qrcode: string
}

export const certificateApi = {
  templates: endpoint<
    { page: number },
    { template_data: { page_count: number; list: CertificateTemplate[] }; user_data: CertificateHolder }
  >('plugin/authorizat_certificate/api/template/index'),
  /** A certificate has been taken away. */
  reportSaved: endpoint<{ template_id: number }, null>('plugin/authorizat_certificate/api/template/add-log'),
}
