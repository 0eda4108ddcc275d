import { posted } from './endpoint'

interface Element {
  /** 1: drawn. */
  is_show: number
  left: number | string
  top: number | string
  /** The side, or the diameter of a circle. */
  size?: number | string
  width?: number | string
  height?: number | string
  /** Half the font size in pixels. */
  font?: number | string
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

/** The elements of a certificate; positions are pixels of a picture of 750 x 1334. */
export interface CertificateTemplate {
  id: number
  /** The thumbnail. */
  bg_pic: string
  value: CertificateLayout
}

export interface CertificateHolder {
  id: number
  level_text: string
  h5_qrcode: string
}

export const certificateApi = {
  templates: posted<
    { page: number },
    { template_data: { page_count: number; list: CertificateTemplate[] }; user_data: CertificateHolder }
  >('plugin/authorizat_certificate/api/template/index'),
  /** Reports that the member has saved a certificate. */
  reportSaved: posted<{ template_id: number }, null>('plugin/authorizat_certificate/api/template/add-log'),
}
