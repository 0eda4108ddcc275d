/** Works by being imported. */
declare module '@vant/touch-emulator'
