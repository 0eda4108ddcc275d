// Vant's components, which templates may use without an import; the build adds their styles.
import type * as Vant from 'vant'

type Controls = { [Name in keyof typeof Vant as `Van${Name}`]: (typeof Vant)[Name] }

declare module 'vue' {
  export interface GlobalComponents extends Controls {}
}
