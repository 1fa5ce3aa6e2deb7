#!/bin/sh
# Signatures for SignatureTest.cpp, made by openssl and perl alone.
escape() { perl -0777 -pe 's/([^A-Za-z0-9._~-])/sprintf("%%%02X", ord $1)/ge'; }
sign() { printf %s "$2" | escape | openssl dgst -sha1 -hmac "$1" -binary | openssl base64 | tr -d '\n' | escape; echo; }

echo "request without account"
sign base-key 'gacha/lottery?blt=12 b&device=Pocket+ "7"&escaped=!*'"'"'()~/&ids=["30","-1"]&masterRev=8&none=&os=android&osversion=14&platform=PX/7&rate=0.1&rev=7&shared=True&stock={"5":"2","4":"1"}&text=春の歌&改行&ts=1700000000&unused=[]&ver=1.2.3'
echo "request with account"
sign 'base-key&0a1b-uuid' 'home?blt=12 b&device=Pocket+ "7"&masterRev=8&os=android&osversion=14&pid=123&platform=PX/7&rev=7&ts=1700000000&ver=1.2.3'
echo "reply"
sign 'base-key&0a1b-uuid' 'home?Count=3&flag=1&home={"name":"歌/\"♪\"\n","rate":0.30000000000000004,"large":1E+16,"list":[],"none":null,"open":true,"half":2.5,"whole":100}&label="a/b"&off=0&pid=123&ratio=0.3&rts=1700000001&ts=1700000000'
echo "account text"
printf 'f3a1-uuid-0001' | perl -0777 -pe '$_ .= "\0" x (-length($_) % 8)' |
  openssl enc -des-ede3-cbc -nopad -K "$(printf abcdefghijklmnopqrstuvwx | od -An -tx1 -v | tr -d ' \n')" -iv 0102030405060708 | od -An -tx1 -v | tr -d ' \n'; echo
