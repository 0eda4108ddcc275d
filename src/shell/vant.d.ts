// The controls that templates may use by name; each comes with its style where it is used.
import type * as Vant from 'vant'

type Controls = { [Name in keyof typeof Vant as `Van${Name}`]: (typeof Vant)[Name] }

declare module 'vue' {
  export interface GlobalComponents extends Controls {}
}
