import { PopupBaseLayer } from '~/common/ui/PopupBaseLayer';

/** Explains how vouchers become money. */
export class exchangeQusetion extends PopupBaseLayer {}
